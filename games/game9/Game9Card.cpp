/*
 * Paints a card from three numbers, turns it over once it is caught, and puts the same numbers
 * into words. A part that is left open gets a neutral look on the card and a general word in the
 * text. The hint joins both: it first settles which model to show, then hands that one to its card
 * and its label, so that picture and words agree.
 */
#include "games/game9/Game9Card.h"
#include "framework/AudioManager.h"
#include "stage/HotFix.h"
#include "utils/StringUtils.h"
#include <fmt/format.h>

COMPONENT(Game9Card, Component)
COMPONENT(Game9Hint, Component)

using Util::StringUtils::ColoredString;

void Game9Card::Show(const Game9Model& model)
{
    HOTFIX(model);
    // Cards are used again. A turn still under way would go on to hide the new shape and bring up
    // the reverse side.
    turning.Stop();
    isCaught = false;
    body->SetScale(1);
    correctCA->SetActive(false);
    reverseSidePattern->object->SetActive(false);

    // An open back is -1 and falls to entry 0, so the lookup holds and a fixed shape colour still
    // finds its list, though the ground of that entry stays hidden.
    const Game9Color& color = ColorOf(model);
    const bool hasColor = model.back != Game9Model::any, hasShape = model.texture != Game9Model::any;
    // True for any fixed shape colour, not for white alone: with fore 1 the shape is painted in
    // colors[1].
    const bool isWhite = model.fore != Game9Model::any;
    backCenter->SetColor(hasColor ? color.face : isWhite ? behindWhite : plain);
    ground->object->SetActive(hasColor);
    ground->SetSprite(color.ground);
    ground->SetColor(color.pattern);
    reverseSidePattern->SetColor(color.pattern);
    several->SetActive(!hasShape && model.fore != Game9Model::any);
    foreHollow->object->SetActive(hasShape);
    foreSolid->object->SetActive(hasShape);
    if (!hasShape)
        return;
    foreHollow->SetSprite(definedHollowTextures.at(model.texture));
    foreSolid->SetSprite(definedSolidTextures.at(model.texture));
    foreSolid->SetColor(isWhite ? color.colors.at(model.fore) : ink);
}

void Game9Card::Reverse()
{
    HOTFIX();
    constexpr float half = 0.2f;
    // Set before the turn begins, so that a tap during it is not taken for another catch.
    isCaught = true;
    AudioManager::Instance()->PlayBeside("Turnover");
    // The sides are swapped when the width is 0 and nothing can be seen of it. The smile comes
    // after both halves, 0.4 seconds in all.
    turning = ScaleTo(body, Vec3 { 0, 1, 1 }, half).With(Ease::In).Then(this, [this] {
        foreSolid->object->SetActive(false);
        foreHollow->object->SetActive(false);
        ground->object->SetActive(false);
        reverseSidePattern->object->SetActive(true);
        turning = ScaleTo(body, 1, half).With(Ease::Out).Then(this, [this] { correctCA->SetActive(true); });
    });
}

std::string Game9Card::Describe(const Game9Model& wanted, std::string_view anyGround) const
{
    HOTFIX(wanted, anyGround);
    constexpr const char* any = "不限";
    const Game9Color& color = ColorOf(wanted);
    return fmt::format("形状 : {} {}   底色 : {}",
        wanted.texture == Game9Model::any ? any : texturesDes.at(wanted.texture),
        wanted.fore == Game9Model::any ? "任意颜色"
                                       : ColoredString(color.colorsDes.at(wanted.fore), color.colors.at(wanted.fore)),
        wanted.back == Game9Model::any ? std::string(anyGround)
                                       : ColoredString(color.name, Mix(color.face, Color(), 0.4f)));
}

void Game9Hint::Show(const Game9Model& wanted)
{
    HOTFIX(wanted);
    // Takes -1 up to count - 1, otherwise keeps the earlier value. With 9 textures, 8 is taken and
    // so is -1, while 9 leaves the shape as it was.
    const auto known = [](int value, int count, int before) {
        return value >= Game9Model::any && value < count ? value : before;
    };
    shown = { known(wanted.back, Game9Controller::backs, shown.back),
        known(wanted.fore, Game9Controller::fores, shown.fore),
        known(wanted.texture, Game9Controller::textures, shown.texture) };
    card->Show(shown);
    description->SetText(card->Describe(shown, anyGround));
}
