// Loads the configuration tables, one a frame, while the game goes on.
#pragma once

#include <memory>

#include "data/DataSet.h"
#include "engine/Component.h"

class TemplateManager : public engine::Behaviour {
public:
    /// The one manager; it outlives every scene.
    static TemplateManager& Instance();

    /// What the first screens need before anything is downloaded: texts, loading tips, and the look of the edition.
    static void LoadStartUpSet();

    /// Loads and publishes everything within the call, for programs without frames.
    static void LoadAtOnce();

    /// Loads a new set of data and publishes it when it is complete. Until then the one before stays in force. A load
    /// that is under way begins anew.
    void AttachExcel();
    /// False from the start of a load until its data is there.
    bool IsComplete() const { return isComplete; }

private:
    engine::Routine Load();

    std::shared_ptr<DataSet> loading;
    bool isComplete = false;
};
