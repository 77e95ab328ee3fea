/*
 * Owns the object tree of a template and leaves reading to Resources and TemplateReader. Template
 * and scene files are registered as two kinds of asset with the same read function, so a loaded
 * scene file is a Template as well.
 */
#include "platform/object/Template.h"

#include "platform/assets/Resources.h"
#include "platform/object/TemplateReader.h"

REGISTER_CLASS(Template)

Template::~Template() {
    delete root;
}

void Template::Destroy() {
    // The member is null before the tree is deleted, so the destructor finds nothing left to
    // delete.
    delete std::exchange(root, nullptr);
    unresolvedReferences.clear();
    Asset::Destroy();
}

void* Template::UnresolvedReference::Address() const {
    return static_cast<char*>(component->GetClass().start(component)) + offset;
}

std::shared_ptr<Template> Template::Load(std::string_view name) {
    return Resources::Load<Template>(name);
}

std::shared_ptr<Template> Template::Read(std::string_view text, const std::string& name,
                                         std::vector<std::string>* problems) {
    return TemplateReader(name, problems).Read(text, name);
}

static std::shared_ptr<Asset> ReadFile(const std::string& name, const std::string& fileName,
                                       std::string bytes) {
    return TemplateReader(fileName, nullptr).Read(bytes, name);
}

static const bool areTemplatesRegistered =
    AssetKind::Register({"Template", "templates", {".json"}, ReadFile}) &&
    AssetKind::Register({"Scene", "scenes", {".json"}, ReadFile});
