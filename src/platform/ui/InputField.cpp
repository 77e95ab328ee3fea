#include "platform/ui/InputField.h"

#include <algorithm>
#include <cmath>

#include "platform/base/Time.h"
#include "platform/text/Utf8.h"
#include "platform/ui/ContentListener.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Image.h"
#include "platform/ui/Input.h"

REGISTER_CLASS(InputField)

namespace {

bool IsInsideCharacter(const std::string& text, size_t at) {
    return at < text.size() && (static_cast<unsigned char>(text[at]) & 0xC0) == 0x80;
}
size_t Before(const std::string& text, size_t at) {
    if (at > 0) --at;
    while (at > 0 && IsInsideCharacter(text, at)) --at;
    return at;
}
size_t After(const std::string& text, size_t at) {
    if (at < text.size()) ++at;
    while (IsInsideCharacter(text, at)) ++at;
    return at;
}

}  // namespace

void InputField::Awake() {
    if (textWidget) {
        textWidget->rich = false;
        margins = textWidget->margins;
    }
    ShowText();
}

// ---- Content

void InputField::SetTextSilently(std::string newText) {
    if (characterLimit > 0) newText = Utf8::Cut(newText, 0, size_t(characterLimit));
    text = std::move(newText);
    caret = text.size();
    ShowText();
}

void InputField::SetText(std::string newText) {
    std::string former = text;
    SetTextSilently(std::move(newText));
    if (text == former) return;
    std::string now = text;  // a listener may set another one
    CallContentListener(*this, onValueChanged, now);
    OnValueChanged.Raise(now);
}

void InputField::ShowText() {
    if (textWidget) textWidget->SetText(text);
    if (placeholder) placeholder->SetEnabled(text.empty());
}

// ---- Typing

void InputField::OnPointerClick(PointerEvent) {
    if (IsInteractable() && !isActive) Activate();
}

void InputField::Activate() {
    if (!IsActiveAndEnabled()) return;
    isActive = true;
    caret = text.size();
    caretShownSince = Time::RealNow();
    EventSystem::SetSelected(object);
}

void InputField::Deactivate() {
    if (!isActive) return;
    isActive = false;
    if (EventSystem::Selected() == object) EventSystem::SetSelected(nullptr);
    std::string now = text;
    CallContentListener(*this, onEndEdit, now);
    OnEndEdit.Raise(now);
}

void InputField::OnDisable() {
    Selectable::OnDisable();
    Deactivate();
}

void InputField::Update() {
    if (!isActive) return;
    if (EventSystem::Selected() != object) return Deactivate();

    if (!Input::TypedText().empty()) Type(Input::TypedText());
    if (Input::IsTyped("Backspace")) Erase(Before(text, caret), caret);
    if (Input::IsTyped("Delete")) Erase(caret, After(text, caret));
    MoveCaret();
    if (Input::WentDown("Return") || Input::WentDown("Keypad Enter")) Deactivate();
}

void InputField::Type(std::string_view typed) {
    std::string added;
    for (char c : typed)
        if (static_cast<unsigned char>(c) >= ' ') added += c;
    if (characterLimit > 0) {
        size_t room = size_t(characterLimit) - std::min(size_t(characterLimit), Utf8::Length(text));
        added = Utf8::Cut(added, 0, room);
    }
    size_t end = caret + added.size();
    SetText(text.substr(0, caret) + added + text.substr(caret));
    caret = std::min(end, text.size());
}

void InputField::Erase(size_t from, size_t to) {
    SetText(text.substr(0, from) + text.substr(to));
    caret = std::min(from, text.size());
}

void InputField::MoveCaret() {
    if (Input::IsTyped("Left")) caret = Before(text, caret);
    if (Input::IsTyped("Right")) caret = After(text, caret);
    if (Input::IsTyped("Home")) caret = 0;
    if (Input::IsTyped("End")) caret = text.size();
}

// ---- The caret

void InputField::LateUpdate() {
    Selectable::LateUpdate();
    if (textWidget) ShowCaret();
}

void InputField::ShowCaret() {
    if (caretObject)
        caretObject->SetActive(isActive && std::fmod(Time::RealNow() - caretShownSince, 1.0) < 0.6);
    if (!isActive) {
        textWidget->margins = margins;
        return;
    }
    if (!caretObject) {
        caretObject = SceneObject::Create("caret", textWidget->object);
        auto image = caretObject->AddComponent<Image>();
        image->tapTarget = false;
        image->color = textWidget->color;
    }

    int position = int(Utf8::Length(std::string_view(text).substr(0, caret)));
    Rect box = textWidget->object->LocalRect();
    float left = box.x + margins.left, right = std::max(left, box.x + box.width - margins.right);
    Vector2 point = textWidget->CaretPosition(position);
    float outside = std::max(point.x - right, 0.0f) + std::min(point.x - left, 0.0f);
    textWidget->margins.left -= outside;
    textWidget->margins.right += outside;
    caretObject->SetSize({3, textWidget->fontSize * 1.1f});
    caretObject->SetLocalPosition(point - Vector2{outside, 0});
}
