#include "stage/Group.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include "utils/Linq.h"
#include "utils/ObjectPool.h"
#include "utils/Timer.h"

// Lets one of some small pictures drift over the screen each time when the timer beside it is over: snow, lights,
// seeds.
//
//     Snow  fill=0  EngineTimer to=3 loopTime=-1 timing=yes
//       + GameSnow  snowflakeTemplate=Snow/Flake snowflakeAreas=Snow/Above,Snow/Across,Snow/Below
//       + definedSnowflakeSprites=./seed
class GameSnow : public Component {
public:
    FIELDS(snowflakeTemplate, snowflakeAreas, definedSnowflakeSprites, opacity)
    METHODS(Go)

    void Created() override
    {
        Find<Orix::EngineCoreModule::Timer>()->Completed.Add(
            this, [this](Ref<Orix::EngineCoreModule::Timer>) { Go(); });
    }

private:
    void Go() // one more
    {
        HOTFIX();
        const Ref<Picture> flake = SnowflakePool.Get();
        flake->SetSprite(Linq::Random(definedSnowflakeSprites));
        flake->TakeOwnSize();
        flake->object->SetScale(Random::Between(0.6f, 1.f));
        flake->Find<Group>()->SetOpacity(Random::Between(opacity.x, opacity.y));
        std::vector<Vec2> way;
        for (const Ref<Object>& area : snowflakeAreas) {
            const Vec3 middle = area->LocalAt();
            way.push_back(Vec2 { middle.x, middle.y } + area->Area().At({ Random::Unit(), Random::Unit() }));
        }
        flake->object->SetAt(way.front());
        constexpr float seconds = 20;
        MoveAlong(flake, way, seconds).With(Ease::Linear).Then(this, [this, flake] { SnowflakePool.Release(flake); });
    }

    Ref<Picture> snowflakeTemplate;
    std::vector<Ref<Object>> snowflakeAreas; // where each begins, where it passes, and where it ends
    std::vector<Sprite> definedSnowflakeSprites;
    Vec2 opacity { 1, 1 }; // from, to
    Orix::CoreModule::ObjectPool<Ref<Picture>> SnowflakePool {
        [this] { return snowflakeTemplate->object->Copy(object)->Find<Picture>(); },
        [](Ref<Picture>& flake) { flake->object->SetActive(true); },
        [](Ref<Picture>& flake) { flake->object->SetActive(false); }
    };
};
COMPONENT(GameSnow, Component)
