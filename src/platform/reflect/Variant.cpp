#include "platform/reflect/Variant.h"

#include "platform/reflect/Json.h"
#include "platform/reflect/NumberText.h"

namespace {

template <class T>
const T& As(const void* value) {
    return *static_cast<const T*>(value);
}

}  // namespace

bool Variant::IsNull() const {
    if (!data) return true;
    switch (type->kind) {
        case TypeInfo::Kind::Ref: return !type->getRef(data.get());
        case TypeInfo::Kind::Pointer: return !type->get(data.get());
        case TypeInfo::Kind::Asset: return !type->getAsset(data.get());
        default: return false;
    }
}

std::optional<double> Variant::Number() const {
    if (!data) return std::nullopt;
    switch (type->kind) {
        case TypeInfo::Kind::Int: return As<int>(data.get());
        case TypeInfo::Kind::Int64: return double(As<int64_t>(data.get()));
        case TypeInfo::Kind::Float: return As<float>(data.get());
        case TypeInfo::Kind::Double: return As<double>(data.get());
        default: return std::nullopt;
    }
}

std::string Variant::ToString() const {
    return data ? ::ToString(*type, data.get()) : "";
}

std::string ToString(const TypeInfo& type, const void* value) {
    using Kind = TypeInfo::Kind;
    switch (type.kind) {
        case Kind::Bool: return As<bool>(value) ? "True" : "False";
        case Kind::Int: return NumberText(int64_t(As<int>(value)));
        case Kind::Int64: return NumberText(As<int64_t>(value));
        case Kind::Float: return NumberText(As<float>(value));
        case Kind::Double: return NumberText(As<double>(value));
        case Kind::Seconds: return NumberText(As<Seconds>(value).value);
        case Kind::Text: return As<std::string>(value);
        case Kind::Enum: return type.enumeration->NameOf(As<int>(value));
        case Kind::Color: return As<Color>(value).ToHex();
        case Kind::Pointer: return type.get(value) ? WriteJson(type, value) : "";
        case Kind::Ref: {
            RefTarget* target = type.getRef(value);
            return target ? target->ToString() : "";
        }
        case Kind::Vector2:
        case Kind::Vector3:
        case Kind::Record:
        case Kind::List: return WriteJson(type, value);
        case Kind::Other: return type.toText ? type.toText(value) : "";
        case Kind::Asset: return "";
    }
    return "";
}
