#include "core/engine/EventItem.h"

std::string EventItem::ToText() const {
    std::string params;
    for (const Variant& param : EventParams) params += (params.empty() ? "" : ",") + param.ToText();
    return "{\"EventType\":\"" + (EventType ? EventType->name : "") + "\",\"EventName\":\"" + EventName +
           "\",\"EventParams\":[" + params + "],\"EventCallBack\":\"" + EventCallBack.ToText() + "\"}";
}
