#pragma once
#include <stdexcept>
#include <string>
#include <variant>

// Why something failed that may fail as a matter of course: files, network, tables, the phone.
struct Error {
    std::string text;
};

// A value, or the reason why there is none. Reading the value of a failed result is a mistake of ours and throws.
template <class T> class [[nodiscard]] Result {
public:
    Result(T value)
        : content(std::move(value))
    {
    }
    Result(Error error)
        : content(std::move(error))
    {
    }

    explicit operator bool() const { return std::holds_alternative<T>(content); }
    const Error& error() const { return std::get<Error>(content); }

    T& operator*() & { return Value(); }
    const T& operator*() const& { return const_cast<Result*>(this)->Value(); }
    T&& operator*() && { return std::move(Value()); }
    T* operator->() { return &Value(); }
    const T* operator->() const { return &**this; }

private:
    T& Value()
    {
        if (!*this)
            throw std::logic_error("a failed result was read: " + error().text);
        return std::get<T>(content);
    }

    std::variant<T, Error> content;
};

// For deeds without a value: `return {};` when they went well.
template <> class [[nodiscard]] Result<void> {
public:
    Result() = default;
    Result(Error error)
        : failure(std::move(error))
        , isFailed(true)
    {
    }

    explicit operator bool() const { return !isFailed; }
    const Error& error() const { return failure; }

private:
    Error failure;
    bool isFailed = false;
};
