#pragma once
#include "engine/core/records/kinds.h"

namespace engine::json {

void AppendText(std::string& out, std::string_view text);
void AppendNumber(std::string& out, float number);
void AppendNumber(std::string& out, double number);
void AppendNumber(std::string& out, long long number);
void AppendNumber(std::string& out, unsigned long long number);

class Writer {
public:
    explicit Writer(std::string& out) : m_out(out) {}

    template <class T>
    void Value(const T& value) {
        if constexpr (std::is_same_v<T, bool>)
            m_out += value ? "true" : "false";
        else if constexpr (std::is_enum_v<T>)
            Value(static_cast<std::underlying_type_t<T>>(value));
        else if constexpr (std::is_floating_point_v<T>)
            AppendNumber(m_out, value);
        else if constexpr (std::is_unsigned_v<T>)
            AppendNumber(m_out, static_cast<unsigned long long>(value));
        else if constexpr (std::is_integral_v<T>)
            AppendNumber(m_out, static_cast<long long>(value));
        else if constexpr (isText<T>)
            AppendText(m_out, value);
        else if constexpr (isList<T>)
            List(value);
        else if constexpr (isOptional<T>)
            value ? Value(*value) : Value(typename T::value_type{});
        else if constexpr (isPointer<T>)
            Pointer(value);
        else
            Record(value);
    }

    // Called by VisitFields.
    template <class T>
    void operator()(std::string_view name, const T& value) {
        if (!m_first) m_out += ',';
        m_first = false;
        m_out += '"';
        m_out += name;
        m_out += "\":";
        Value(value);
    }

private:
    template <class T>
    void List(const std::vector<T>& list) {
        m_out += '[';
        bool first = true;
        for (const auto& entry : list) {
            if (!first) m_out += ',';
            first = false;
            Value<T>(entry);
        }
        m_out += ']';
    }
    template <class T>
    void Pointer(const std::shared_ptr<T>& record) {
        if (record)
            Value(*record);
        else if (m_enclosing.Contains<T>())
            m_out += "{}";
        else
            Value(T{});
    }
    template <class T>
    void Record(const T& record) {
        CallBeforeWrite(record);
        m_out += '{';
        m_first = true;
        m_enclosing.Within<T>([&] { VisitFieldsOf(*this, record); });
        m_out += '}';
        m_first = false;
    }

    std::string& m_out;
    bool m_first = true;
    Enclosing m_enclosing;
};

}  // namespace engine::json
