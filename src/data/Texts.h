// Texts that the tables hold: everything that a screen says, tips, help, quiz, names, and the tutorial.
#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/TextFormat.h"
#include "data/DataSet.h"

/// The text of every key in the language of the game.
struct TemplateLocalText : Registry<TemplateLocalText> {
    std::unordered_map<std::string, std::string> dicTexts;

    /// A key without a text stands for itself.
    static std::string GetText(const std::string& id);
    /// The text with its places filled.
    template <class... Arguments>
    static std::string Format(const std::string& id, const Arguments&... arguments) {
        return FormatText(GetText(id), {fmt::format("{}", arguments)...});
    }
    /// "Needs level 14". In a text without a place for it, the number comes last.
    static std::string NeedsLevel(int level);
    /// The text with every such mark turned into a line feed.
    static std::string WithLines(std::string_view text, std::string_view mark);
};

inline std::string GetText(const std::string& id) { return TemplateLocalText::GetText(id); }
/// A level where there is little room, the same everywhere.
template <class Level>
std::string LevelMark(const Level& level) {
    return fmt::format("Lv.{}", level);
}

struct strloadingtips {
    int Id = 0;
    std::string sText;
};
struct TemplateLoadingtips : Registry<TemplateLoadingtips> {
    std::vector<strloadingtips> TipsLoading;
    std::string GetRandomText() const;
};

/// What an edition of the game is called, looks like, and tells the platform services.
struct GameParam {
    int id = 0;
    std::string name, appId, appKey, appVersion, notifyUrl;
    std::string bgLoading, bgLogin;  // pictures below Images; none when shorter than 3 letters
    std::string tdAppId, fbAppId;
    bool loadCircle = false;
};
struct TemplateGamesParams : Rows<GameParam>, Registry<TemplateGamesParams> {
    const GameParam* GetGameParam(int gameId) const { return Find(gameId); }
};

struct TemplateRandName : Registry<TemplateRandName> {
    std::vector<std::string> firstNames, lastNames;
    /// Empty when there are no names.
    std::string RandName() const;
};

struct struct_questions {
    int id = 0, type = 0;
    std::string content;
};
struct TemplateQuestions : Rows<struct_questions>, Registry<TemplateQuestions> {
    const struct_questions* GetData(int id) const { return Find(id); }
};

struct RewardData {
    std::string rewardName;
    int amount = 0;
};
struct HelpData {
    int id = 0;
    std::string name;
    int level = 0;
    std::string icon;
    int type = 0;  // a tab of the help screen
    std::string typeName, desc;
    int linkUI = 0;
    std::vector<RewardData> rewards;
};
struct TemplateHelp : Rows<HelpData>, Registry<TemplateHelp> {
    std::vector<const HelpData*> GetHelpDatas(int type) const;
    /// Type and name, in the order in which the types first appear.
    std::vector<std::pair<int, std::string>> GetHelpTypes() const;
};

struct UpdateData {
    int id = 0;
    std::string name, title, content;
};
struct TemplateUpdate : Rows<UpdateData>, Registry<TemplateUpdate> {
    const UpdateData* GetUpdateData(int id) const { return Find(id); }
};

/// One step of a guide: where its hint stands, how it moves and what it says.
struct NewGuideCellData {
    int UITag = 0;
    std::string ParentName, FlyAni, LocalPos, Angle, ShowStyle, Des, DesResource;
};
struct NewGuideData {
    int Id = 0, TrigerId = 0;
    int isOpen = 0;  // 1: opens a function of the main screen
    int isTween = 0;
    std::vector<NewGuideCellData> cells;
};
struct TemplateNewGuide : Registry<TemplateNewGuide> {
    std::vector<NewGuideData> NewGuides;
    /// The first one with that trigger, or nothing.
    const NewGuideData* GetNewGuideData(int trigger) const;
    std::vector<const NewGuideData*> GetMainUIGuideData() const;
};
