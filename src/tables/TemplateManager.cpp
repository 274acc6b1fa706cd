/*
 * Runs the load steps on a new DataSet and publishes it only after the last one, either within one
 * call or spread over frames by a coroutine.
 */
#include "tables/TemplateManager.h"

#include "core/MonoInstancePool.h"
#include "engine/Log.h"
#include "tables/Steps.h"

TemplateManager& TemplateManager::Instance() {
    return *MonoInstancePool::getInstance<TemplateManager>(true, "TemplateManager");
}

void TemplateManager::LoadStartUpSet() {
    const auto set = std::make_shared<DataSet>();
    LoadLocalText(*set);
    LoadLoadingtips(*set);
    LoadGamesParams(*set);
    DataSet::Publish(set);
}

void TemplateManager::LoadAtOnce() {
    const auto set = std::make_shared<DataSet>();
    for (LoadStep* const load : loadSteps) DataSet::Fill(set, load);
    DataSet::Publish(set);
}

void TemplateManager::AttachExcel() {
    // The old routine has to stop first: both would otherwise fill the same new set, since Load
    // reaches it through the member.
    StopRoutine(&TemplateManager::Load);
    isComplete = false;
    loading = std::make_shared<DataSet>();
    StartRoutine(&TemplateManager::Load);
}

engine::Routine TemplateManager::Load() {
    for (LoadStep* const load : loadSteps) {
        DataSet::Fill(loading, load);
        co_await engine::NextFrame{};
    }
    DataSet::Publish(std::move(loading));
    // Set after publishing, so that whoever sees IsComplete() true finds the new data in force.
    isComplete = true;
    engine::log::Info("game data complete");
}
