// What the sample content shows in fights: a name without a file would only be missed by whoever looks for it.
#include "Stage.h"
#include "combat/FightPool.h"
#include "data/Effects.h"
#include "data/Skills.h"
#include "engine/Log.h"

namespace {

class EffectFiles : public Stage {};

TEST_F(EffectFiles, OfAllTablesAndPoolsCanBeRead) {
    // Declared before the listener, which writes into it, so it is still there when the listener
    // goes.
    std::string troubles;
    const engine::log::Listener listener([&](engine::log::Level level, std::string_view line) {
        // A template may load and still complain about something inside it, so errors in the log
        // count as well as missing files. Warnings are let pass.
        if (level == engine::log::Level::Error) troubles.append(line) += "\n";
    });
    const auto expectFile = [](const std::string& path) { EXPECT_TRUE(engine::LoadTemplate(path)) << path; };
    for (const EffectStruct& row : TemplateEffect::Instance()) expectFile(row.EffectFileName);
    for (const BulletStruct& row : TemplateBullet::Instance()) expectFile(row.iPathName);
    for (const BulletFaceStruct& row : TemplateBulletFace::Instance()) expectFile(row.sFaceSource);
    for (const BulletFallStruct& row : TemplateBulletFall::Instance()) expectFile(row.sFallSource);
    // The pools name their files in code and not in a table, so each is asked to create one
    // object.
    for (const Factory_Single& pool : {Factory_WizardBulletBall, Factory_WizardBulletFire, Factory_WizardBulletIce,
                                       Factory_WizardBulletNormal, Factory_WizardBulletFlashBlastEffect,
                                       Factory_Tower_EffectBeiji, Factory_Tower_EffectBeijiNot, Factory_TowerDead}) {
        EXPECT_TRUE(pool.Create());
    }
    EXPECT_EQ(troubles, "");
}

TEST_F(EffectFiles, OfWhatHitsByTouchingHaveATrigger) {
    const auto expectTrigger = [](const std::string& path) {
        const Node bullet = engine::LoadTemplate(path);
        // A missing file gives no collider and fails below with its path, so the remaining rows
        // are still checked.
        const auto collider = bullet ? bullet->Get<engine::Collider>() : nullptr;
        EXPECT_TRUE(collider && collider->isTrigger) << path;
    };
    for (const BulletStruct& row : TemplateBullet::Instance()) {
        // Bullets that trace their target don't need to touch anything to hit, so they may do
        // without a trigger. Whatever falls has to have one without exception.
        if (row.iCanTrace == 0) expectTrigger(row.iPathName);
    }
    for (const BulletFallStruct& row : TemplateBulletFall::Instance()) expectTrigger(row.sFallSource);
}

}  // namespace
