// An astral stone that the player drags from its place onto another.
#pragma once

#include <optional>

#include "engine/Node.h"
#include "model/AAstralComponent.h"
#include "toolkit/UIControls.h"

/// A place for a stone.
class UIDragDropTrigger : public engine::Component {
public:
    int astralPosition = 0;
};

class UIDragDropItemEx : public UIDragDropItem {
private:
    void OnDragStart() override;
    void OnDragRelease(const engine::Ref<engine::Node>& surface) override;
    int Position() const { return node.GetAbove<UIDragDropTrigger>()->astralPosition; }

    std::optional<AAstral> dragged;
};

/// The same stone still lies there. Places change hands while a finger or a dialog holds one.
bool IsStillThere(const AAstral& stone);
