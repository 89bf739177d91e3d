#pragma once
#include "stage/HotFix.h"

// Names by which modules know what a class does under another one, or in other pieces. They see all of the class:
//
//     OTHER_NAMES(Card) = {
//         { "Card.TurnOver", [](Ref<Card> card) { card->Turn(!card->isUp); } },        card:TurnOver()
//     };
//
// One list for each class, in the .cpp of whoever knows it.
#define OTHER_NAMES(CLASS)                                                                                             \
    struct CLASS::MethodsHere {                                                                                        \
        static const HotModule::Word names[];                                                                          \
    };                                                                                                                 \
    const HotModule::Word CLASS::MethodsHere::names[]

using Then = std::function<void()>; // What a module wants to follow. It may leave it out: then nothing does.
