#include "dialogue/runtime/KD.h"

using namespace KELD_Data;

std::vector<std::shared_ptr<Diags>> KD::diags;
std::vector<std::shared_ptr<Sprite>> KD::spriteDatabase;
std::vector<std::shared_ptr<AudioClip>> KD::audioDatabase;

Event<KD::NodeDataPtr> KD::OnNodeChange, KD::OnEnd;
Event<int> KD::OnActionNode;
Event<> KD::OnBroken;

bool KD::isActive = false;
KD::NodeDataPtr KD::nodeData;
Ref<DialogueNode> KD::currentPlayerStep;
Ref<ActionNode> KD::currentActionNode;
Ref<KELD_Assign> KD::_assigned;
int KD::startPoint = -1;
int KD::currentDiag = -1;
int KD::step = 0;

bool KD::canGoNextNode = true;
bool KD::isPopupOn = false;
bool KD::nextCalled = false;
bool KD::isBeginDialogue = false;
int KD::beginingDialogueNodeID = -1;

bool KD::_localizationEnabled = false;
KELD_Localization::Language KD::_defaultLanguage, KD::_currentLanguage;
