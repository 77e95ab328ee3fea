#pragma once

#include <string_view>

#include "platform/object/Component.h"

// Calls what content bound to a widget's event. "UIPanelShop.OnClose" is a method from METHODS, called on the
// nearest such component on or above the widget, or else on the first one in the loaded scenes. It is given
// `value`, or what stands in brackets, a number or a truth: "UIPanelShop.ShowTab(2)". An empty text calls
// nothing.
void CallContentListener(const Component& widget, std::string_view listener, const Variant& value = {});
