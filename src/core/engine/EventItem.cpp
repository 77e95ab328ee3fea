/*
 * Writes an event as JSON-like text, with the parameters joined by commas and an empty type for an
 * event for everybody.
 */
#include "core/engine/EventItem.h"

std::string EventItem::ToString() const {
    std::string params;
    for (const Variant& param : EventParams) params += (params.empty() ? "" : ",") + param.ToString();
    return "{\"EventType\":\"" + (EventType ? EventType->name : "") + "\",\"EventName\":\"" + EventName +
           "\",\"EventParams\":[" + params + "],\"EventCallBack\":\"" + EventCallBack.ToString() + "\"}";
}
