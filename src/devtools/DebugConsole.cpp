#include "devtools/DebugConsole.h"

#include "core/config/IGameConfig.h"
#include "platform/object/Lifecycle.h"
#include "platform/object/Template.h"

REGISTER_CLASS(DebugConsole)

DebugConsole* G::DebugConsole() {
    return ::DebugConsole::Instance();
}

DebugConsole* DebugConsole::Instance() {
    static Ref<DebugConsole> instance;
    if (Lifecycle::IsQuitting()) return nullptr;
    if (instance) return instance;
    instance = Instantiate<DebugConsole>("DebugConsole");
    if (instance) instance->object->KeepAcrossScenes();
    return instance;
}

void DebugConsole::Init() {
    object->SetActive(G::GameConfig().IsUsingDebugConsole());
}

void DebugConsole::AddButton(const std::string& label, Action action, DebugCategory category) {
    if (Find(label, category) == commands.end()) commands.push_back({label, std::move(action), category});
}

void DebugConsole::DeleteButton(const std::string& label, DebugCategory category) {
    auto command = Find(label, category);
    if (command != commands.end()) commands.erase(command);
}

std::vector<DebugConsole::Command>::iterator DebugConsole::Find(const std::string& label,
                                                                DebugCategory category) {
    return std::ranges::find_if(commands, [&](const Command& command) {
        return command.label == label && command.category == category;
    });
}
