#pragma once
// Copying and comparing records by their field lists, with the result that going through text would have.
#include <algorithm>
#include <cmath>

#include "engine/core/records/kinds.h"

namespace engine::json {

template <class T>
T StoredNumber(T number) {
    if constexpr (std::is_floating_point_v<T>) return std::isfinite(number) && number != 0 ? number : T(0);
    return number;
}

class Copier {
public:
    template <class T>
    void operator()(std::string_view, const T& from, T& to) {
        Value(from, to);
    }
    template <class T>
    void Value(const T& from, T& to) {
        if constexpr (std::is_arithmetic_v<T>) {
            to = StoredNumber(from);
        } else if constexpr (isOptional<T>) {
            Value(from.value_or(typename T::value_type{}), to.emplace());
        } else if constexpr (isPointer<T>) {
            to = from || !m_enclosing.Contains<typename T::element_type>()
                     ? std::make_shared<typename T::element_type>()
                     : nullptr;
            if (from) Value(*from, *to);
        } else if constexpr (isList<T>) {
            List(from, to);
        } else if constexpr (isRecord<T>) {
            CallBeforeWrite(from);
            m_enclosing.Within<T>([&] { VisitFieldsOf(*this, from, to); });
            CallAfterRead(to);
        } else {
            to = from;
        }
    }

private:
    template <class T>
    void List(const std::vector<T>& from, std::vector<T>& to) {
        to.clear();
        if constexpr (isRecord<T> || isPointer<T>) {
            to.reserve(from.size());
            for (const T& entry : from) {
                T& copy = to.emplace_back();
                if constexpr (isPointer<T>) {
                    copy = std::make_shared<typename T::element_type>();
                    if (entry) Value(*entry, *copy);
                } else {
                    Value(entry, copy);
                }
            }
        } else {
            to = from;
        }
    }

    Enclosing m_enclosing;
};

class Comparer {
public:
    bool equal = true;

    template <class T>
    void operator()(std::string_view, const T& a, const T& b) {
        if (equal) equal = Same(a, b);
    }
    template <class T>
    bool Same(const T& a, const T& b) {
        if constexpr (std::is_arithmetic_v<T>) {
            return StoredNumber(a) == StoredNumber(b);
        } else if constexpr (isOptional<T>) {
            return a.value_or(typename T::value_type{}) == b.value_or(typename T::value_type{});
        } else if constexpr (isPointer<T>) {
            if (a == b) return true;
            static const typename T::element_type absent{};
            return Same(a ? *a : absent, b ? *b : absent);
        } else if constexpr (isList<T>) {
            return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                              [this](const T::value_type& one, const T::value_type& other) {
                                  return Same<typename T::value_type>(one, other);
                              });
        } else if constexpr (isRecord<T>) {
            CallBeforeWrite(a);
            CallBeforeWrite(b);
            VisitFieldsOf(*this, a, b);
            return equal;
        } else {
            return a == b;
        }
    }
};

}  // namespace engine::json
