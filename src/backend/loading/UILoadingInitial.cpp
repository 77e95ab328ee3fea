#include "backend/loading/UILoadingInitial.h"

REGISTER_CLASS(UILoadingInitial)

void UILoadingInitial::ShowLoadingMV() {
    panelLoadingMV->SetActive(true);
}
