#pragma once

#include "characters/portraits/PreviewAvatarExpression.h"

// A portrait, seen large, that can be shared.
class PreviewExpression : public PreviewAvatarExpression {
public:
    CLASS(PreviewExpression, PreviewAvatarExpression)
    FIELDS(testBtn)

    void ClickTestBtn();  // shares it

    Ref<Button> testBtn;

protected:
    void Awake() override;
};
