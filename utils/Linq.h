#pragma once
#include "stage/Random.h"
#include <algorithm>
#include <functional>
#include <ranges>
#include <span>
#include <stdexcept>
#include <vector>

// What games do with a row of things: draw one, shuffle, deal, pair neighbours. Each takes any sequence and returns a
// new vector, made at the call. The random ones draw once for each element that they pick. What cannot be done throws
// std::out_of_range (with the name of the argument) or std::logic_error.
namespace Linq {
inline namespace Enumerable {

template <class S>
concept Sequence = std::ranges::input_range<S>;
template <Sequence S> using ElementOf = std::ranges::range_value_t<S>;
template <Sequence S> using ListOf = std::vector<ElementOf<S>>;

template <Sequence S> ListOf<S> ToList(S&& source)
{
    ListOf<S> list;
    for (auto&& element : source)
        list.push_back(element);
    return list;
}

template <Sequence S, class Predicate> ListOf<S> Where(S&& source, Predicate predicate)
{
    ListOf<S> list;
    for (auto&& element : source)
        if (predicate(element))
            list.push_back(element);
    return list;
}

inline void CheckCount(bool isRight)
{
    if (!isRight)
        throw std::out_of_range("count");
}

// For those that need one, two or three elements
inline void CheckHas(int count, int wanted)
{
    static const char* const texts[] = { "source 中没有成员。", "source 中只有 1 个成员。",
        "source 中只有 2 个成员。" };
    if (count < wanted)
        throw std::logic_error(texts[count]);
}

// ---- One of them ----

// The element that beats all others. isBetter(candidate, best): with > the earliest of equal ones stays, with >= the
// latest wins.
template <Sequence S, class Predicate> ElementOf<S> MostOrDefault(S&& source, Predicate isBetter)
{
    auto next = std::ranges::begin(source);
    const auto end = std::ranges::end(source);
    if (next == end)
        return {};
    ElementOf<S> best = *next;
    for (++next; next != end; ++next)
        if (isBetter(*next, best))
            best = *next;
    return best;
}

template <Sequence S, class Predicate> ElementOf<S> Most(S&& source, Predicate isBetter)
{
    CheckHas(std::ranges::begin(source) != std::ranges::end(source), 1);
    return MostOrDefault(source, isBetter);
}

template <Sequence S> ElementOf<S> RandomOrDefault(S&& source)
{
    if constexpr (std::ranges::random_access_range<S> && std::ranges::sized_range<S>) {
        const int count = int(std::ranges::size(source));
        return count ? ElementOf<S>(std::ranges::begin(source)[::Random::Below(count)]) : ElementOf<S> {};
    } else {
        return RandomOrDefault(ToList(source));
    }
}
template <Sequence S, class Predicate> ElementOf<S> RandomOrDefault(S&& source, Predicate predicate)
{
    return RandomOrDefault(Where(source, predicate));
}

template <Sequence S> decltype(auto) Random(S&& source) // the element itself, if the list stays
{
    CheckHas(std::ranges::begin(source) != std::ranges::end(source), 1);
    if constexpr (std::is_lvalue_reference_v<S> && std::ranges::random_access_range<S> && std::ranges::sized_range<S>)
        return std::ranges::begin(source)[::Random::Below(int(std::ranges::size(source)))];
    else
        return RandomOrDefault(source);
}
template <Sequence S, class Predicate> ElementOf<S> Random(S&& source, Predicate predicate)
{
    return Random(Where(source, predicate));
}

// ---- Where something is ----

template <Sequence S, class T> int IndexOf(S&& source, const T& element) // −1: nowhere
{
    int index = 0;
    for (auto&& other : source) {
        if (other == element)
            return index;
        ++index;
    }
    return -1;
}

template <Sequence S, class T> int LastIndexOf(S&& source, const T& element)
{
    int index = 0, last = -1;
    for (auto&& other : source) {
        if (other == element)
            last = index;
        ++index;
    }
    return last;
}

// In(card, hand), and In(suit, Hearts, Spades)
template <class T, Sequence S, class Equal = std::equal_to<>>
requires std::predicate<Equal, const T&, ElementOf<S>>
bool In(const T& element, S&& target, Equal isEqual = {})
{
    return std::ranges::any_of(target, [&](const auto& other) { return isEqual(element, other); });
}
template <class T, class... Values>
requires(std::equality_comparable_with<T, Values>&&...) bool In(const T& element, const Values&... values)
{
    return ((element == values) || ...);
}

// ---- In a new order, or fewer ----

// `count` elements without putting any back. Fewer than that to draw from is a mistake.
template <Sequence S> ListOf<S> TakeRandom(S&& source, int count)
{
    CheckCount(count >= 0);
    if (count == 0)
        return {};
    ListOf<S> list = ToList(source);
    const int size = int(list.size());
    if (size < count)
        throw std::logic_error("source 中的成员数量不足。");
    for (int i = 0; i < count; ++i)
        std::swap(list[i], list[i + ::Random::Below(size - i)]);
    list.erase(list.begin() + count, list.end());
    return list;
}
template <Sequence S, class Predicate> ListOf<S> TakeRandom(S&& source, int count, Predicate predicate)
{
    return TakeRandom(Where(source, predicate), count);
}

template <Sequence S> ListOf<S> Shuffle(S&& source)
{
    const ListOf<S> list = ToList(source);
    return TakeRandom(list, int(list.size()));
}

template <Sequence S> ListOf<S> Odds(S&& source) // the first, third, fifth …
{
    return Where(source, [isOdd = false](auto&&) mutable { return isOdd = !isOdd; });
}
template <Sequence S> ListOf<S> Evens(S&& source)
{
    return Where(source, [isOdd = true](auto&&) mutable { return isOdd = !isOdd; });
}

// The distinct elements of `source` other than this one
template <Sequence S, class T, class Equal = std::equal_to<>>
ListOf<S> Except(S&& source, const T& element, Equal isEqual = {})
{
    ListOf<S> list;
    for (auto&& other : source)
        if (!isEqual(other, element) && !In(other, list, isEqual))
            list.push_back(other);
    return list;
}

// The distinct elements that only one of the two has
template <Sequence A, Sequence B, class Equal = std::equal_to<>>
ListOf<A> SymmetricDifference(A&& first, B&& second, Equal isEqual = {})
{
    ListOf<A> list;
    const auto add = [&](auto& from, auto& other) {
        for (auto&& element : from)
            if (!In(element, other, isEqual) && !In(element, list, isEqual))
                list.push_back(element);
    };
    add(first, second);
    add(second, first);
    return list;
}

// ---- More ----

// Into a list itself, which it returns; its own length as index adds at the end.
template <class T> std::vector<T>& Insert(std::vector<T>& list, int index, std::type_identity_t<T> insertElement)
{
    if (index < 0 || index > std::ssize(list))
        throw std::out_of_range("index");
    list.insert(list.begin() + index, std::move(insertElement));
    return list;
}

// Before the element at `index` of any other sequence, which must have one
template <Sequence S> ListOf<S> InsertIterator(S&& source, int index, ElementOf<S> insertElement)
{
    ListOf<S> list = ToList(source);
    if (index < 0 || index >= std::ssize(list))
        throw std::out_of_range("index");
    return Insert(list, index, std::move(insertElement));
}
template <Sequence S> ListOf<S> Insert(S&& source, int index, ElementOf<S> insertElement)
{
    return InsertIterator(source, index, std::move(insertElement));
}

template <Sequence S> ListOf<S> InsertEach(S&& source, ElementOf<S> insertElement) // between all neighbours
{
    ListOf<S> list;
    for (auto&& element : source) {
        if (!list.empty())
            list.push_back(insertElement);
        list.push_back(element);
    }
    return list;
}

template <Sequence S> ListOf<S> Repeat(S&& source, int count)
{
    CheckCount(count >= 0);
    const ListOf<S> once = ToList(source);
    ListOf<S> list;
    for (int i = 0; i < count; ++i)
        list.insert(list.end(), once.begin(), once.end());
    return list;
}

template <Sequence S>
requires Sequence<ElementOf<S>> ListOf<ElementOf<S>> Concat(S&& sources)
{
    ListOf<ElementOf<S>> list;
    for (auto&& source : sources)
        for (auto&& element : source)
            list.push_back(element);
    return list;
}
template <Sequence First, Sequence... Others>
requires(sizeof...(Others) > 0) ListOf<First> Concat(First&& first, Others&&... others)
{
    ListOf<First> list = ToList(first);
    (std::ranges::for_each(others, [&](auto&& element) { list.push_back(element); }), ...);
    return list;
}

// ---- Several at a time ----

// Each element of the first with each of the second
template <Sequence A, Sequence B, class Selector> auto Multiply(A&& first, B&& second, Selector resultSelector)
{
    std::vector<std::decay_t<decltype(resultSelector(*std::ranges::begin(first), *std::ranges::begin(second)))>> list;
    for (auto&& a : first)
        for (auto&& b : second)
            list.push_back(resultSelector(a, b));
    return list;
}

// In pieces of `count`, the last one perhaps shorter: resultSelector(length, std::span of the elements)
template <Sequence S, class Selector> auto Segment(S&& source, int count, Selector resultSelector)
{
    CheckCount(count >= 1);
    const ListOf<S> all = ToList(source);
    const std::span<const ElementOf<S>> rest(all);
    std::vector<std::decay_t<decltype(resultSelector(count, rest))>> list;
    for (std::size_t at = 0; at < rest.size(); at += count) {
        const std::size_t length = std::min<std::size_t>(count, rest.size() - at);
        list.push_back(resultSelector(int(length), rest.subspan(at, length)));
    }
    return list;
}

// Neighbours: (a, b), (b, c) …
template <Sequence S, class Selector> auto Each2(S&& source, Selector resultSelector)
{
    const ListOf<S> all = ToList(source);
    CheckHas(int(all.size()), 2);
    std::vector<std::decay_t<decltype(resultSelector(all[0], all[1]))>> list;
    for (std::size_t i = 1; i < all.size(); ++i)
        list.push_back(resultSelector(all[i - 1], all[i]));
    return list;
}

template <Sequence S, class Selector> auto Each3(S&& source, Selector resultSelector)
{
    const ListOf<S> all = ToList(source);
    CheckHas(int(all.size()), 3);
    std::vector<std::decay_t<decltype(resultSelector(all[0], all[1], all[2]))>> list;
    for (std::size_t i = 2; i < all.size(); ++i)
        list.push_back(resultSelector(all[i - 2], all[i - 1], all[i]));
    return list;
}

// Those at the same place, as long as all sequences have one: Zip(shapes, colours, sizes, MakeCard)
template <Sequence A, Sequence B, Sequence C, class Selector>
auto Zip(A&& first, B&& second, C&& third, Selector resultSelector)
{
    auto a = std::ranges::begin(first);
    auto b = std::ranges::begin(second);
    auto c = std::ranges::begin(third);
    std::vector<std::decay_t<decltype(resultSelector(*a, *b, *c))>> list;
    for (; a != std::ranges::end(first) && b != std::ranges::end(second) && c != std::ranges::end(third); ++a, ++b, ++c)
        list.push_back(resultSelector(*a, *b, *c));
    return list;
}
template <Sequence A, Sequence B, Sequence C, Sequence D, class Selector>
auto Zip(A&& first, B&& second, C&& third, D&& fourth, Selector resultSelector)
{
    const auto pairs = Zip(first, second, third, [](auto&& a, auto&& b, auto&& c) { return std::tuple(a, b, c); });
    const auto add = [&](auto&& three, auto&& d, bool) {
        return std::apply([&](auto&&... abc) { return resultSelector(abc..., d); }, three);
    };
    return Zip(pairs, fourth, std::views::iota(0), add);
}

// Rows of columns: one row for each place that all sources have
template <Sequence S>
requires Sequence<ElementOf<S>> std::vector<ListOf<ElementOf<S>>> Zip(S&& sources)
{
    std::vector<ListOf<ElementOf<S>>> columns, rows;
    for (auto&& source : sources)
        columns.push_back(ToList(source));
    const auto shortest = MostOrDefault(columns, [](auto&& a, auto&& b) { return a.size() < b.size(); });
    for (std::size_t i = 0; i < shortest.size(); ++i) {
        rows.emplace_back();
        for (const auto& column : columns)
            rows.back().push_back(column[i]);
    }
    return rows;
}

}
}
