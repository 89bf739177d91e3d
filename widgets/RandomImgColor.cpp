/*
 * Colours the Graphic it finds, once at the start and again when E is pressed. Without
 * isAllRandom, Choose takes the colour from ColorLibrary's list and overwrites the color field
 * with it.
 */
#include "widgets/RandomImgColor.h"
#include "stage/Graphic.h"
#include "stage/HotFix.h"
#include "stage/Input.h"
#include "stage/Object.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include "widgets/ColorLibrary.h"

COMPONENT(RandomImgColor, Component)

void RandomImgColor::Started()
{
    if (isAllRandom)
        color = { Random::Unit(), Random::Unit(), Random::Unit() };
    Choose();
}

void RandomImgColor::Update()
{
    HOTFIX();
    if (Input::WasKeyPressed("E"))
        Choose();
}

void RandomImgColor::Choose()
{
    const Ref<Graphic> image = Find<Graphic>();
    // Without a Graphic, Choose leaves color as it is.
    if (!image)
        return;
    const std::vector<Color>& colors = ColorLibrary::GetColors();
    if (!isAllRandom)
        color = Linq::Random(colors);
    image->SetColor(color);
}
