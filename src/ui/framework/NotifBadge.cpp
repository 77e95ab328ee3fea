/*
 * Writes a count into a badge and shows it only above zero; otherwise the label keeps its old
 * text, unseen.
 */
#include "ui/framework/NotifBadge.h"

REGISTER_CLASS(NotifBadge)
REGISTER_CLASS(UnreadBadge)

static void ShowCount(Component& badge, Text* label, int count) {
    if (count > 0) label->SetText(std::to_string(count));
    badge.object->SetActive(count > 0);
}

void NotifBadge::SetValue(int val) {
    _val = val;
    ShowCount(*this, label, val);
}

void UnreadBadge::SetUnread(int unread) {
    ShowCount(*this, label, unread);
}
