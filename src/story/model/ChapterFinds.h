#pragma once

#include "characters/Character.h"

class Chapter;

// What a play of a chapter has brought, until the chapter is reset.
std::vector<Ref<Character>> NewCharacters(const Chapter& chapter);  // whom it has unlocked
RewardList AnswerRewards(const Chapter& chapter);  // what its answers have given, like things together
