/*
 * Draws a line chart as a filled area, sets marks on it and can let the area rise. Both
 * CreateDiagram methods store their input and start DrawLater, which builds the area and then the
 * marks. That order matters: the marks use the axis range, height and points that CreateBottomLine
 * leaves behind. ProgressItemAnim works on the same kind of image and scales its points' heights.
 */
#include "pages/charts/LineChart.h"
#include "stage/HotFix.h"
#include <charconv>
#include <fmt/format.h>

COMPONENT(BrokenLineSelectItem, Component)
COMPONENT(BrokenLineDiagram, Component)
COMPONENT(ProgressItemAnim, Component)

void ProgressItemAnim::Play()
{
    HOTFIX();
    Start(Rise());
}

// ---- The area ----

Routine ProgressItemAnim::Rise()
{
    const Ref<BrokenLineImage> image = object->Find<BrokenLineImage>();
    // The full heights are copied once, so the points must be complete before Play. Each step
    // scales from this copy and rounding does not add up.
    const std::vector<Vec2> whole = image->allPoints;
    for (float part = 0; part < 1;) {
        // At 60 frames a second this adds speed once per frame; other rates take the same time.
        // The cap at 1 makes the last frame show the exact heights.
        part = std::min(part + speed * 60 * Clock::step, 1.f);
        for (size_t i = 0; i < whole.size(); ++i)
            image->allPoints[i].y = whole[i].y * part;
        image->Redraw();
        WAIT(NextFrame());
    }
}

// ---- Its marks ----

void BrokenLineSelectItem::Init(float value, float ratioX, float ratioY)
{
    HOTFIX(value, ratioX, ratioY);
    valueTxt->SetText(fmt::format("{}%", value));
    const Ref<Object> mark = rect ? rect : object;
    mark->SetAt(img->object->Area().Size() * Vec2 { ratioX, ratioY });
    mark->SetScale({ 1, 1 });
}

void BrokenLineSelectItem::SetRate(float value)
{
    HOTFIX(value);
    // Only the place is limited: 120 still reads 120%, but its mark stands at the right end.
    const float x = std::clamp(value / 100, 0.f, 1.f);
    const Ref<BrokenLineImage> line = img->object->Find<BrokenLineImage>();
    const std::optional<Pixels> picture = img->GetSprite().Read();
    Init(value, x,
        line && !line->allPoints.empty() ? line->HeightAt(x)
            : picture                    ? GetYFromTexture(*picture, x, 1, 1)
                                         : 0);
}

float BrokenLineSelectItem::GetYFromTexture(const Pixels& picture, float x, float width, float height)
{
    HOTFIX_STATIC(picture, x, width, height);
    // In a picture 100 wide, x = 0.5 gives column 50; x = 1 gives 100, which is lowered to the
    // last column, 99.
    const int column =
        std::min(int(std::lround(std::clamp(x / width, 0.f, 1.f) * float(picture.width))), picture.width - 1);
    // The first fully transparent pixel ends the filled part. In a picture of 200 rows with the
    // lowest 50 filled, row 50 gives a quarter of height. A column without such a pixel gives the
    // whole height.
    for (int row = 0; row < picture.height; ++row) // from below
        if (!picture.rgba[size_t((picture.height - 1 - row) * picture.width + column) * 4 + 3])
            return height / float(picture.height) * float(row);
    return height;
}

// ---- The chart ----

void BrokenLineDiagram::CreateDiagram(std::string rate)
{
    HOTFIX(rate);
    lineRateStr = std::move(rate);
    Start(DrawLater());
}

void BrokenLineDiagram::CreateDiagram(std::vector<float> labels)
{
    HOTFIX(labels);
    lineRateList = std::move(labels);
    Start(DrawLater());
}

Routine BrokenLineDiagram::DrawLater()
{
    // Drawing waits for the end of the frame, so values that are set after the call in the same
    // frame still count.
    WAIT(EndOfFrame());
    CreateBottomLine();
    CreateSelectLine();
}

void BrokenLineDiagram::CreateBottomLine()
{
    HOTFIX();
    if (!lineImg || values.empty())
        return;
    const auto [min, max] = std::ranges::minmax(values);
    if (min > 0)
        axisYMin = 0.9f * min;
    // Values from 50 to 80 give an axis from 45 to 45 + 1.5 * 35 = 97.5, so the highest lies at 35
    // / 52.5, two thirds up.
    if (max > 0)
        axisYMax = axisYMin + 1.5f * (max - axisYMin); // The upper third is free for the marks.
    lineImg->width = float(values.size()) - 1;
    lineImg->height = axisYMax - axisYMin;
    // The outline starts and ends on the base line, which closes the area; x counts the values
    // from 0.
    lineImg->allPoints = { { 0, 0 } };
    const auto at = [&](size_t i) { return values[std::min(i, values.size() - 1)] - axisYMin; };
    for (size_t i = 0; i < values.size(); ++i) {
        lineImg->allPoints.push_back({ float(i), at(i) });
        const float before = at(i ? i - 1 : 0), from = at(i), to = at(i + 1), after = at(i + 2);
        // Four points between two values, on a Catmull-Rom curve that passes through both. At the
        // ends, the outermost value stands in for the missing neighbour. The limit of 0.9 keeps
        // rounding from adding a fifth point at 1.
        for (float part = 0.2f; isCurve && i + 1 < values.size() && part < 0.9f; part += 0.2f)
            lineImg->allPoints.push_back({ float(i) + part,
                from
                    + part / 2
                        * (to - before
                            + part
                                * (2 * before - 5 * from + 4 * to - after
                                    + part * (3 * (from - to) + after - before))) });
    }
    lineImg->allPoints.push_back({ lineImg->width, 0 });
    lineImg->object->SetActive(true);
    lineImg->Redraw();
}

void BrokenLineDiagram::CreateSelectLine()
{
    HOTFIX();
    if (values.empty())
        return;
    ClearBrokenLineSelectItem();
    // A text, if there is one, goes before the list of labels and gives a single mark.
    if (!lineRateStr.empty()) {
        float rate = 0;
        // Only the start has to be a number: 75% is read as 75. Without a number there, no mark
        // appears.
        if (std::from_chars(lineRateStr.data(), lineRateStr.data() + lineRateStr.size(), rate).ec == std::errc())
            CreatePoint()->SetRate(rate);
        return;
    }
    if (!lineImg)
        return;
    const size_t count = std::min(lineRateList.size(), values.size());
    // Three marks stand at 0, 0.5 and 1, a lone one in the middle, which avoids dividing by 0. The
    // height is the value's share of the axis range.
    for (size_t i = 0; i < count; ++i)
        CreatePoint()->Init(lineRateList[i], count > 1 ? float(i) / float(count - 1) : 0.5f,
            lineImg->height > 0 ? (values[i] - axisYMin) / lineImg->height : 0);
}

Ref<BrokenLineSelectItem> BrokenLineDiagram::CreatePoint()
{
    HOTFIX();
    const Ref<Object> mark = selectLine->object->Copy(SelectLineParent);
    mark->SetActive(true);
    const Ref<BrokenLineSelectItem> item = mark->Find<BrokenLineSelectItem>();
    if (item->tip)
        item->tip->SetActive(true);
    // Kept so that the next drawing can remove it.
    listLine.push_back(item);
    return item;
}

void BrokenLineDiagram::ClearBrokenLineSelectItem()
{
    HOTFIX();
    for (const Ref<BrokenLineSelectItem>& item : listLine)
        if (item)
            item->object->Destroy();
    listLine.clear();
}
