// A field that is typed into once it was tapped. The first tap chooses all that stands there, so that typing takes its
// place; another one puts the caret under the finger. It draws what is chosen, and the caret; its label the text.
#pragma once

#include <string>
#include <vector>

#include "engine/Declaration.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UIWidget.h"

class UIInput : public UIWidget, public IClickable, public IPressable, public IDraggable {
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

    void OnPress(bool isDown) override;
    void OnDrag(engine::Vector2 delta) override;
    void OnClick() override;
    void FirstFrame() override;
    void Disabled() override;
    void Draw(engine::Canvas& canvas, engine::Rect place) override;
    engine::Rect Area() const override;

    /// The one that gets what is typed.
    static engine::Ref<UIInput> Selected();
    /// Once a frame.
    static void HandleKeys(engine::Input& input);

private:
    /// From one letter to another.
    struct Part {
        std::size_t from, to;
    };

    engine::Ref<UILabel> Label() const;
    static void Select(engine::Ref<UIInput> field);
    void ChooseAll();
    /// False when it has no use for it.
    bool Take(const engine::Keystroke& stroke);
    void MoveCaret(std::size_t place, bool isChoosing);
    void SelectNext(bool isBackwards) const;
    /// In the place of what is chosen.
    void Write(std::string_view text);
    void Change(std::string text, std::size_t newCaret);

    std::size_t LetterCount() const { return starts.size() - 1; }
    Part Chosen() const { return {std::min(caret, anchor), std::max(caret, anchor)}; }
    std::string_view TextOf(Part part) const;
    std::string ShownTextOf(Part part) const;  // a password shows nothing but its length
    std::size_t LetterUnder(engine::Vector2 finger) const;
    std::size_t FirstWithRoom(std::size_t last) const;
    engine::Rect CaretPlace(engine::Rect place) const;
    void Show();

    std::string value, composed;
    std::vector<std::size_t> starts{0};  // of each letter, and the end
    std::size_t caret = 0, anchor = 0;   // what is chosen lies between them
    std::size_t first = 0;               // the first letter that shows, where not all have room
    double caretMoved = 0;               // it blinks from then on
    bool isFirstTap = false;
};
