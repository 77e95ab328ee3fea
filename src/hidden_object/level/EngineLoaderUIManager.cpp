/*
 * Passes the start and the end of loading on to the panel, if one is set; myInstance gives the
 * manager that was enabled last.
 */
#include "hidden_object/level/EngineLoaderUIManager.h"

REGISTER_CLASS(EngineLoaderUIManager)

EngineLoaderUIManager* EngineLoaderUIManager::myInstance() {
    return current;
}

void EngineLoaderUIManager::OnEnable() {
    current = this;
}

void EngineLoaderUIManager::StartLoading() {
    if (panelLoadingDynamicContent) panelLoadingDynamicContent->StartLoading();
}

void EngineLoaderUIManager::LoadingFinished() {
    if (panelLoadingDynamicContent) panelLoadingDynamicContent->LoadingFinished();
}
