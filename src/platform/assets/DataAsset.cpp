/*
 * Reads the JSON files of data assets: the one member of the outer object names a class, which is
 * created through reflection and filled from the fields inside. Filling takes two passes over the
 * same JSON, first ReadJson for the values, then BindAssets, which walks JSON and value side by
 * side and loads the assets that texts name.
 */
#include "platform/assets/Resources.h"
#include "platform/reflect/Json.h"

REGISTER_CLASS(DataAsset)

namespace {

// ReadJson knows no assets: here their fields get what their texts name.
void BindAssets(const Json& json, const TypeInfo& type, void* value) {
    if (type.kind == TypeInfo::Kind::Asset) {
        const std::string* path = json.AsText();
        if (!path) return;
        std::shared_ptr<Asset> asset = Resources::Load(type.assetType, *path);
        // A failed load and an asset that the field does not accept end in the same error.
        if (!asset || !type.assignAsset(value, asset))
            json.Fail(std::string("no ") + type.assetType + " '" + *path + "'");
    } else if (type.kind == TypeInfo::Kind::List && json.AsList()) {
        const Json::List& list = *json.AsList();
        // The shorter of the two lists ends the walk, so an element without a counterpart is not
        // touched.
        for (size_t i = 0; i < list.size() && i < type.count(value); ++i)
            BindAssets(list[i], *type.element, type.at(value, i));
    } else if (type.kind == TypeInfo::Kind::Pointer) {
        if (void* record = type.get(value)) BindAssets(json, *type.element, record);
    } else if (type.kind == TypeInfo::Kind::Record && json.AsObject()) {
        for (const FieldInfo& field : type.record().fields)
            if (const Json* member = json.Find(field.name)) BindAssets(*member, *field.type, field.In(value));
    }
}

std::shared_ptr<Asset> ReadData(const std::string&, const std::string&, std::string bytes) {
    Json json = Json::ParseContent(bytes);
    const Json::Members* members = json.AsObject();
    // The lines below take the front member unasked, so they count on Fail not returning.
    if (!members || members->size() != 1) json.Fail("expected {\"ClassName\": {...}}");

    const auto& [className, fields] = members->front();
    const ClassInfo* info = ClassInfo::Find(className);
    if (!info || !info->create || !info->IsA(DataAsset::StaticClass()))
        fields.Fail("'" + className + "' is no class of data assets");

    // The cast rests on the IsA check above.
    std::shared_ptr<DataAsset> asset(static_cast<DataAsset*>(info->create()));
    for (const auto& [name, value] : fields.AsObject() ? *fields.AsObject() : Json::Members())
        if (!info->record().Find(name)) value.Fail(className + " has no field '" + name + "'");

    TypeInfo type;
    type.kind = TypeInfo::Kind::Record;
    type.record = info->record;
    ReadJson(fields, type, info->start(asset.get()));
    // Must follow ReadJson: it steps only into list elements and records that exist by now.
    BindAssets(fields, type, info->start(asset.get()));
    return asset;
}

const bool isRegisteredDataAsset = AssetKind::Register({"DataAsset", "data", {".json"}, ReadData});

}  // namespace
