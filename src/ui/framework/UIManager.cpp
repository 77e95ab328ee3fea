/*
 * Gives the rest of the game its access to the UIManager singleton through G::UI().
 */
#include "ui/framework/UIManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(UIManager)

UIManager* G::UI() {
    return UIManager::Instance();
}

void UIManager::Init() {}

void UIManager::Update() {}

void UIManager::OpenURL(std::string) {}
