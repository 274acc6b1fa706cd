/*
 * Keeps three things about suits: which are owned, which pieces are held for each, and the stats
 * drawn for them. Server results pass through AddSuit into the list of owned suits and on to the
 * bit field, whose text is then written back to the owner's parameters. Drawn stats are read from
 * the parameters on first use and live in two maps from then on. SaveDrawn moves one suit's stats
 * from the drawn map to the saved one.
 */
#include "model/ASuitComponent.h"

#include "core/typeParser.h"
#include "protocol/suits.h"

using typeParser::Split;

ASuitComponent::ASuitComponent(AGameObj& owner) : owner(owner) {}

const ASuitData* ASuitComponent::SuitOf(int suitID) {
    return ASuitDataLoader::Instance().FindSuitDataByContent(suitID);
}

void ASuitComponent::Wear(int suitID1, int suitID2, int suitID3) {
    owner.SetParamValue(ParamNameDefs::CurSuit1, suitID1);
    owner.SetParamValue(ParamNameDefs::CurSuit2, suitID2);
    owner.SetParamValue(ParamNameDefs::CurSuit3, suitID3);
}

// The parameter is written only when the field accepts the index; a negative or far too large id
// leaves it as it was.
void ASuitComponent::SetSuitValid(int iSuitID) {
    if (suitData.Set(iSuitID, true)) owner.SetParamValue(ParamNameDefs::SuitData, suitData.ToString());
}

// A suit that is already listed keeps its place, and its parameter isn't written again.
void ASuitComponent::AddSuit(int suitID) {
    if (std::find(owned.begin(), owned.end(), suitID) != owned.end()) return;
    owned.push_back(suitID);
    SetSuitValid(suitID);
}

void ASuitComponent::OnReceiveSuitList(const GCSuitListResult& result) {
    for (const int suitID : result.lValidatedSuits) AddSuit(suitID);
    // The list replaces all pieces held so far. The loop below appends, so without this a second
    // list would double the counts and the life reckoned from them.
    widgets.clear();
    for (const auto& [suitID, lWidgets, unknownFields] : result.lWidgets) {
        std::vector<int>& held = widgets[suitID];
        held.insert(held.end(), lWidgets.begin(), lWidgets.end());
    }
}

// Here the pieces join those already held, unlike in OnReceiveSuitList.
void ASuitComponent::OnValidated(const GCValidateSuitResult& result) {
    std::vector<int>& held = widgets[result.contentID];
    held.insert(held.end(), result.lWidgets.begin(), result.lWidgets.end());
    // Pieces are kept even for an id without a row in the table, but only a suit with a row
    // becomes owned.
    if (ASuitDataLoader::Instance().FindSuitDataByContent(result.contentID)) AddSuit(result.contentID);
}

const std::vector<int>& ASuitComponent::GetWidgets(int suitID) const {
    // Outlives the call, so that a reference can be returned for a suit without pieces too.
    static const std::vector<int> none;
    const std::vector<int>* const held = FindIn(widgets, suitID);
    return held ? *held : none;
}

// Three pieces at 50 each give 150; an unknown suit gives 0.
int ASuitComponent::GetAddedHp(int suitID) const {
    const ASuitData* const suit = ASuitDataLoader::Instance().FindSuitDataByContent(suitID);
    return suit ? GetValidatedWidgetNum(suitID) * suit->hpPerWidget : 0;
}

void ASuitComponent::ReadValidatedProcess(std::string_view text) {
    widgets.clear();
    for (const std::string_view entry : Split(text, '|')) {
        const std::vector<int> numbers = typeParser::StringToArray(entry, ',');
        // "3001,11,12|3002" gives suit 3001 the pieces 11 and 12 and skips 3002, which has none.
        // When a suit comes twice, the first entry stays.
        if (numbers.size() >= 2) widgets.try_emplace(numbers[0], numbers.begin() + 1, numbers.end());
    }
}

ASuitComponent::StatsOfSuits ASuitComponent::Parse(ParamName name) const {
    StatsOfSuits suits;  // 3001:phyatt.120,hp.800|3002:crit.15
    // The views that Split returns point into this text, so it has to live as long as the loop.
    const std::string text = owner.GetStringParamValue(name);
    for (const std::string_view entry : Split(text, '|')) {
        const auto parts = Split(entry, ':');
        if (parts.size() != 2) continue;
        Stats& stats = suits[typeParser::intParse(parts[0], -1)];
        // A suit that comes twice keeps only the stats of its last entry.
        stats.clear();
        for (const std::string_view stat : Split(parts[1], ',')) {
            const auto pair = Split(stat, '.');
            if (pair.size() == 2) stats.emplace_back(pair[0], typeParser::intParse(pair[1], -1));
        }
    }
    return suits;
}

// An empty map counts as not read yet, so after OnClearSuitParamData the next call reads the
// parameter again.
ASuitComponent::StatsOfSuits& ASuitComponent::Saved() {
    if (saved.empty()) saved = Parse(ParamNameDefs::SuitRandomParam);
    return saved;
}

// A flag tells here whether the text was read, not emptiness: once SaveDrawn has taken the last
// suit out, the old text must not bring it back.
ASuitComponent::StatsOfSuits& ASuitComponent::Drawn() {
    if (!std::exchange(isDrawnRead, true)) drawn = Parse(ParamNameDefs::SuitRandomParamTemp);
    return drawn;
}

const ASuitComponent::Stats* ASuitComponent::OnGetParamData(int suitID) { return FindIn(Saved(), suitID); }
const ASuitComponent::Stats* ASuitComponent::OnGetParamDataTemp(int suitID) { return FindIn(Drawn(), suitID); }

void ASuitComponent::OnChangeSuitParamData(int suitID, Stats stats) { Saved()[suitID] = std::move(stats); }
void ASuitComponent::OnChangeSuitParamDataTemp(int suitID, Stats stats) { Drawn()[suitID] = std::move(stats); }

void ASuitComponent::OnClearSuitParamData() { saved.clear(); }

void ASuitComponent::SaveDrawn(int suitID) {
    // Takes the entry out of the map without copying it. With nothing drawn the saved stats stay
    // as they are.
    auto stats = Drawn().extract(suitID);
    if (stats) OnChangeSuitParamData(suitID, std::move(stats.mapped()));
}
