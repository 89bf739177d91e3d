#pragma once
#include "games/game36/Game36Controller.h"
#include "games/game36/Game36Item.h"
#include "stage/Event.h"
#include "stage/Picture.h"

class CommonAnimationNew;
class Sound;

// The word, its letters in bubbles, and the elephant that takes them in.
class Game36MapManager : public Component {
public:
    FIELDS(itemTf, parentTran, targetTran, panel, englishTxtTran, EtextTf, chainTxtTran, ChainTf, resultColor, cleaner,
        calm, busy, draught, puff, cleanerAnim, allItems, rules, worldConfig)
    METHODS(ShowTextLetter, ShowTargetText, GetRandomPoint, IsCanUse, Next, IsFull, CreatItem, PlayEnterAnim,
        PlayExitAnim, onLetter, onWord, ClcikItem, CheckResult, Refuse, SayWord, Trumpet, Breathe)
    STATE(refused, refusals, allLetter, allChainFont, breath, spoken)

    void CreatItem(const Game36Word& word);                       // a new word, in place of the last one
    void PlayEnterAnim(std::function<void()> callback = nullptr); // which follows at once
    // The word goes, and then `callback` follows; tells how many seconds it takes.
    float PlayExitAnim(std::function<void()> callback = nullptr);
    // The word, or what it means, comes or goes letter by letter; they tell how many seconds it takes.
    float ShowTextLetter(bool isShown);
    float ShowTargetText(bool isShown);
    Ref<Game36Item> Next() const;                              // a bubble with the letter that comes next
    bool IsFull() const { return refused && refused->isAway; } // A wrong letter is in the trunk: It takes no other.

    Event<> onLetter, onWord; // was right; is spelled, and has been spoken
    std::vector<Ref<Game36Item>> allItems;
    std::string worldConfig = "Game36WordConfig"; // the table of its words

private:
    Vec2 GetRandomPoint() const;
    bool IsCanUse(Vec2 point) const; // No other bubble would lie there, too.
    float RoomAt(Vec2 point) const;  // 1: as much as a bubble wants
    void ClcikItem(Ref<Game36Item> item);
    void CheckResult(const std::string& letter); // is spelled, if it comes next
    Routine Refuse(Ref<Game36Item> item);
    Routine SayWord();
    Routine Trumpet(float seconds);
    Routine Breathe(bool isOut);

    Game36Controller rules;
    Ref<Game36Item> refused; // The last one that was tapped, if it was wrong.
    int refusals = 0;        // since the last right one
    Ref<Object> itemTf, parentTran, targetTran, panel, englishTxtTran, chainTxtTran;
    Ref<Label> EtextTf, ChainTf;
    Color resultColor;
    std::vector<Ref<Label>> allLetter, allChainFont;

    Ref<Picture> cleaner;
    Sprite calm, busy;
    Ref<Object> draught, puff;
    Ref<CommonAnimationNew> cleanerAnim;
    RoutineRef breath;
    Ref<Sound> spoken; // the last letter
};
