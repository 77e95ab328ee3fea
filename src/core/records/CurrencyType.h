/*
 * Names the currencies and the causes of a change; Currency::OfReward looks currencies up by name,
 * so renaming one cuts it off from its reward.
 */
#pragma once

#include "platform/reflect/Enum.h"

ENUM(CurrencyType, None, Money, Vivuziv, Key, Exp, RealCash, PlatinumKey, Icon, FreeKey, FreeVivuziv, Energy,
     Advertisement, StandardOffer, SpecialOffer, OneTimeOffer, Life)

// Why an amount changes.
ENUM(CurrencySource, None, ChapterChoice, ChapterExpression, BonusChapter, Keys, Votes, Cash, Exp, Expression,
     LevelUp)
