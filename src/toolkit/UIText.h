// What the player chooses from, and what he reads as it comes in.
#pragma once

#include <any>
#include <deque>
#include <string>
#include <vector>

#include "engine/Declaration.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UIWidget.h"

/// One of several: a tap opens the list, another chooses, and one beside it closes the list.
class UIPopupList : public engine::Component, public IClickable {
public:
    static void Declare(engine::Declaration& declare);

    std::vector<engine::Binding<>> onChange;
    bool isOpenedUp = false;  // where there is no room below

    void Clear();
    void AddItem(std::string text, std::any data = {});

    const std::string& Value() const { return value; }
    /// Tells of a change.
    void SetValue(const std::string& text);
    /// 0 until something was chosen.
    int Index() const;
    const std::any* Data() const;

    void OnClick() override;
    void PerFrame() override;
    void Disabled() override { CloseList(); }

private:
    struct Item {
        std::string text;
        std::any data;
    };
    void Choose(int index);
    void CloseList();

    std::vector<Item> items;
    std::string value;
    engine::Ref<engine::Node> list;
};

/// Lines that come in at the bottom; the oldest go. The player scrolls back by dragging, or with the wheel.
class UITextList : public engine::Component, public IDraggable {
public:
    static void Declare(engine::Declaration& declare);

    int capacity = 100;  // paragraphs

    void Add(std::string line);
    void Clear();

    void OnDrag(engine::Vector2 delta) override;
    void ScrollBack(float units);

private:
    void Show();

    std::deque<std::string> lines;
    float scrolledBack = 0;  // units
};
