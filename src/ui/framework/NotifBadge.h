#pragma once

#include "platform/ui/Text.h"

// A number on a small marker, which disappears at zero.
class NotifBadge : public Component {
public:
    CLASS(NotifBadge, Component)
    FIELDS(label)

    int GetValue() const { return _val; }
    void SetValue(int val);
    void Clear() { SetValue(0); }

    Ref<Text> label;

private:
    int _val = 0;
};

// The same for whoever counts by themselves.
class UnreadBadge : public Component {
public:
    CLASS(UnreadBadge, Component)
    FIELDS(label)

    void SetUnread(int unread);

    Ref<Text> label;
};
