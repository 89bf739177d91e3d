/*
 * Gives objects another look by writing values from text into their fields by name. ConfigHandler
 * passes one index to each ThemeConfig, which finds its target, copies a model if there is one,
 * sets the theme's own values and then lets the target refresh. What cannot be applied throws, and
 * the configurations before it keep their new look.
 */
#include "framework/ConfigHandler.h"
#include "framework/MultilingualManager.h"
#include "stage/HotFix.h"
#include "widgets/SequenceAnimation.h"
#include <stdexcept>

COMPONENT(ConfigHandler, Component)
COMPONENT(ColorOwner, Component)
COMPONENT(StringOwner, Component)

// "color=#FFF size=40"
static void SetValues(std::string_view values, const std::function<const Field*(std::string_view)>& find, void* owner)
{
    while (!values.empty()) {
        // A space ends a word, so no value can contain one. Of "color=#FFF size=40" the first
        // round takes 10 characters and removes 11; the min keeps the last word from removing more
        // than is left.
        const std::string_view word = values.substr(0, values.find(' '));
        values.remove_prefix(std::min(word.size() + 1, values.size()));
        if (word.empty())
            continue;
        const size_t equals = word.find('=');
        const Field* field = find(word.substr(0, equals));
        if (equals == word.npos || !field || !Parse(*field->type, field->In(owner), word.substr(equals + 1)))
            throw std::invalid_argument("a theme cannot set " + std::string(word));
    }
}

void ThemeConfig::Apply(int index) const
{
    if (themes.empty())
        throw std::logic_error("Themes 没有任何元素，无法应用更改。");
    if (index < 0 || index >= std::ssize(themes))
        throw std::out_of_range("index");
    const Theme& theme = themes[size_t(index)];
    if (component.empty()) {
        SetValues(
            theme.values, [](std::string_view name) { return FindField(Object::Fields(), name); }, &*target);
        return target->Touch();
    }
    const ClassInfo* info = ClassInfo::Find(component);
    Component* themed = info ? target->Find(*info) : nullptr;
    if (!themed)
        throw std::logic_error(target->name + " has no " + component);
    // Remembered now, because the copy and the values below may overwrite isOn directly.
    const bool wasOn = themed->IsOn();
    if (theme.like) {
        const Component* model = theme.like->Find(*info);
        // Climbs from the class through its bases, as each lists only its own fields. The values
        // follow later and so win over the model.
        for (const ClassInfo* part = info; part && model; part = part->base)
            for (const Field& field : part->fields)
                field.type->copy(field.In(themed), field.In(model));
    }
    SetValues(
        theme.values, [info](std::string_view name) { return info->FindField(name); }, themed);
    if (info->Is(infoOf<SequenceAnimation>)) {
        auto& frames = static_cast<SequenceAnimation&>(*themed);
        if (frames.SpriteFrames.empty())
            throw std::logic_error("a theme gives " + target->name + " no frames");
        frames.SetSprite(0); // It may not play for long.
    }
    // The old state is put back first so that SetOn sees a change: if a theme wrote true over
    // false, the field returns to false and SetOn(true) does the switching.
    if (themed->IsOn() != wasOn) { // More than a field: it begins, or ends, what it does.
        *static_cast<bool*>(info->FindField("isOn")->In(themed)) = wasOn;
        themed->SetOn(!wasOn);
    }
    themed->Changed();
    if (info->Is(infoOf<MultilingualText>)) // It may have been given the id of a text.
        static_cast<MultilingualText&>(*themed).RefreshContent();
}

void ConfigHandler::SetThemeIndex(int index)
{
    HOTFIX(index);
    // ApplyTheme alone leaves themeIndex as it was.
    themeIndex = index;
    ApplyTheme(index);
}

void ConfigHandler::ApplyTheme(int index)
{
    HOTFIX(index);
    for (const ThemeConfig& config : configs)
        config.Apply(index);
}

int ConfigHandler::ValidThemeCount() const
{
    HOTFIX();
    if (configs.empty())
        return 0;
    // With 3 themes in one configuration and 2 in another this is 2: indices 0 and 1 work for
    // both.
    return int(
        std::ranges::min(configs, {}, [](const ThemeConfig& config) { return config.themes.size(); }).themes.size());
}
