// What the player writes, chooses from, and reads as it comes in.
#pragma once

#include <any>
#include <deque>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Declaration.h"
#include "toolkit/UIEvents.h"

class UILabel;

/// A field that is typed into once it was tapped. What stood there is underlined then, and the first letter takes its
/// place; another tap keeps it.
class UIInput : public engine::Component, public IClickable {
public:
    static void Declare(engine::Declaration& declare);

    engine::Ref<UILabel> label;  // shows the text; the first one below
    std::string prompt;          // a text or the key of one, shown while nothing is written
    int characterLimit = 0;      // 0: none
    bool isPassword = false;
    std::vector<engine::Binding<>> onChange, onSubmit;

    const std::string& Value() const { return value; }
    /// Also tells, unless the text is the same.
    void SetValue(std::string text);

    void OnClick() override;
    void FirstFrame() override { Show(); }
    void PerFrame() override;
    void Disabled() override;

    /// The one that gets what is typed.
    static engine::Ref<UIInput> Selected();

private:
    engine::Ref<UILabel> Label() const;
    void Show() const;

    std::string value;
    bool isWholeChosen = false;
};

/// One of several: a tap opens the list, another chooses.
class UIPopupList : public engine::Component, public IClickable {
public:
    static void Declare(engine::Declaration& declare);

    std::vector<engine::Binding<>> onChange;

    void Clear();
    void AddItem(std::string text, std::any data = {});

    const std::string& Value() const { return value; }
    /// Tells of a change.
    void SetValue(const std::string& text);
    /// 0 until something was chosen.
    int Index() const;
    const std::any* Data() const;

    void OnClick() override;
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

/// Lines that come in at the bottom; the oldest go. The player scrolls back by dragging.
class UITextList : public engine::Component, public IDraggable {
public:
    static void Declare(engine::Declaration& declare);

    int capacity = 100;  // paragraphs

    void Add(std::string line);
    void Clear();

    void OnDrag(engine::Vector2 delta) override;

private:
    void Show();

    std::deque<std::string> lines;
    float scrolledBack = 0;  // units
};
