#pragma once
#include "stage/Event.h"
#include "stage/Object.h"
#include <stdexcept>

namespace Games::GameCommon {

// Copies of one template that are used again and again. All of them stay in the pool; which one is free, ToGet tells,
// and what it means to be handed out or given back, the listeners do:
//
//     cards.Template = cardTemplate;
//     cards.ToGet = [](Ref<Card> card) { return !card->object->IsActive(); };
//     cards.Got.Add<&CardGame::ShowCard>(this);
//     cards.Returned.Add<&CardGame::HideCard>(this);
template <class T> class SceneObjectPool {
public:
    Event<Ref<T>> Instantiated, Got, Returned;
    Ref<T> Template;
    std::function<bool(Ref<T>)> ToGet;

    int Count() const { return int(_elements.size()); }
    auto begin() const { return _elements.begin(); }
    auto end() const { return _elements.end(); }

    Ref<T> Get() { return Get(ToGet); }
    template <class Predicate> Ref<T> Get(const Predicate& isFree)
    {
        const auto free = std::ranges::find_if(_elements, [&](Ref<T> element) { return element && isFree(element); });
        const Ref<T> element = free == _elements.end() ? New() : *free;
        Got(element);
        return element;
    }

    Ref<T> New() // a copy beside the template, with its name
    {
        const Ref<Object> made = Template->object->Copy(Template->object->Parent());
        const Ref<T> element = static_cast<T*>(made->Find(Template->Info()));
        _elements.push_back(element);
        Instantiated(element);
        return element;
    }

    void Return(Ref<T> element)
    {
        Check(Has(element), "无法归还对象池外的对象。");
        Returned(element);
    }

    void Add(Ref<T> element)
    {
        Check(!Has(element), "无法添加对象池中的成员。");
        _elements.push_back(element);
    }

    void Remove(Ref<T> element) // It is not destroyed.
    {
        Check(Has(element), "无法移除对象池外的对象。");
        std::erase(_elements, element);
    }

    void Clear() { _elements.clear(); } // Nothing is destroyed.

    void Release() // Destroys everything; the pool is of no use after that.
    {
        for (std::size_t i = _elements.size(); i-- > 0;)
            if (_elements[i])
                _elements[i]->object->Destroy();
        Clear();
        Template = nullptr;
        Instantiated.Clear();
        Got.Clear();
        Returned.Clear();
    }

private:
    bool Has(Ref<T> element) const { return std::ranges::find(_elements, element) != _elements.end(); }
    static void Check(bool isRight, const char* text)
    {
        if (!isRight)
            throw std::logic_error(text);
    }

    std::vector<Ref<T>> _elements;
};

}
