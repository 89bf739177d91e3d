/*
 * Offers the pool template to scripts for plain components. Create sets up a pool in which an
 * inactive object counts as free, Get switches the object on and Return switches it off; the other
 * words pass straight to the pool's methods.
 */
#include "for-modules/SceneObjectPool.h"
#include "for-modules/LuaValue.h"
#include "stage/HotFix.h"

// A module's pool hides what is given back, and hands out what is hidden:
//     local cards = SceneObjectPool.Create(template.Picture)      local card = SceneObjectPool.Get(cards)
//     SceneObjectPool.Return(cards, card)

using Pool = Held<Games::GameCommon::SceneObjectPool<Component>>;
using Element = Ref<Component>;

static Pool Create(Element copied)
{
    const Pool pool { {} };
    pool->Template = copied;
    // Free is read from the object itself, so an element hidden without Return can be handed out
    // again by Get.
    pool->ToGet = [](Element element) { return !element->object->IsActive(); };
    pool->Got.Add(&*copied, [](Element element) { element->object->SetActive(true); });
    pool->Returned.Add(&*copied, [](Element element) { element->object->SetActive(false); });
    return pool;
}

// New does not raise Got, so unlike Get it does not switch its element on.
static const HotModule::Word pools[] = {
    { "SceneObjectPool.Create", Create },
    { "SceneObjectPool.Get", [](Pool pool) { return pool->Get(); } },
    { "SceneObjectPool.New", [](Pool pool) { return pool->New(); } },
    { "SceneObjectPool.Return", [](Pool pool, Element element) { pool->Return(element); } },
    { "SceneObjectPool.Add", [](Pool pool, Element element) { pool->Add(element); } },
    { "SceneObjectPool.Remove", [](Pool pool, Element element) { pool->Remove(element); } },
    { "SceneObjectPool.Clear", [](Pool pool) { pool->Clear(); } },
    { "SceneObjectPool.Release", [](Pool pool) { pool->Release(); } },
};
