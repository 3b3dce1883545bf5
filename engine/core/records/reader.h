#pragma once
#include "engine/core/records/kinds.h"
#include "engine/core/records/scanner.h"

namespace engine::json {

void ReadNumber(std::string_view text, float& number);
void ReadNumber(std::string_view text, double& number);
void ReadNumber(std::string_view text, long long& number);
void ReadNumber(std::string_view text, unsigned long long& number);

// Whether the text is one whole object.
bool IsWellFormed(std::string_view text, std::string* error);

class Reader {
public:
    static constexpr size_t kUnlimited = SIZE_MAX;

    // `limit`: bytes of all records and entries of lists together, without what those hold elsewhere.
    explicit Reader(std::string_view text, size_t limit = kUnlimited) : m_text(text), m_left(limit) {}

    template <class T>
    void Document(T& record) {
        Value(record);
        m_text.ExpectEnd();
    }

    // Called by VisitFields for every field: takes the value when the key before it is this field's.
    template <class T>
    void operator()(std::string_view name, T& value) {
        if (!m_hasKey || m_key != name) return;
        m_hasKey = false;
        Value(value);
        NextKey();
    }

private:
    template <class T>
    void Value(T& value) {
        const char next = m_text.Next();
        if constexpr (std::is_same_v<T, Unread>) {
            value.text = m_text.WholeValue();
        } else if constexpr (std::is_same_v<T, bool>) {
            if (next == 't' && m_text.Take("true"))
                value = true;
            else if (next == 'f' && m_text.Take("false"))
                value = false;
            else
                SkipOtherKind();
        } else if constexpr (std::is_enum_v<T>) {
            auto number = static_cast<std::underlying_type_t<T>>(value);
            Value(number);
            value = static_cast<T>(number);
        } else if constexpr (std::is_arithmetic_v<T>) {
            m_text.AtNumber() ? Number(value) : SkipOtherKind();
        } else if constexpr (isText<T>) {
            next == '"' ? m_text.Text(value) : SkipOtherKind();
        } else if constexpr (isList<T>) {
            next == '[' ? List(value) : SkipOtherKind();
        } else if constexpr (isOptional<T>) {
            static_assert(isText<typename T::value_type>);
            next == '"' ? m_text.Text(value.emplace()) : SkipOtherKind();
        } else if constexpr (isPointer<T>) {
            // An empty object ends a chain of records that contain their own type.
            if (next != '{' || (!value && m_text.AtEmptyObject())) return SkipOtherKind();
            if (!value) {
                Spend(sizeof(typename T::element_type));
                value = std::make_shared<typename T::element_type>();
            }
            Record(*value);
        } else {
            next == '{' ? Record(value) : SkipOtherKind();
        }
    }

    template <class T>
    void Record(T& record) {
        m_text.Take('{');
        m_text.Enter();
        m_hasKey = !m_text.Take('}');
        if (m_hasKey) m_key = m_text.Key();
        while (m_hasKey) {  // one round reads a text whose keys stand in declared order
            const size_t keysBefore = m_keysRead;
            VisitFieldsOf(*this, record);
            if (m_hasKey && m_keysRead == keysBefore) {  // no field has this name
                m_text.SkipValue();
                NextKey();
            }
        }
        m_text.Leave();
        CallAfterRead(record);
    }

    template <class T>
    void List(std::vector<T>& list) {
        m_text.Take('[');
        m_text.Enter();
        list.clear();
        if (!m_text.Take(']')) {
            do {
                if constexpr (std::is_same_v<T, bool>) {
                    bool flag = false;
                    Value(flag);
                    list.push_back(flag);
                } else {
                    T& entry = list.emplace_back();
                    if constexpr (isPointer<T>) {
                        Spend(sizeof(typename T::element_type));
                        entry = std::make_shared<typename T::element_type>();
                    } else {
                        Spend(sizeof(T));
                    }
                    Value(entry);
                }
            } while (m_text.Take(','));
            m_text.Expect(']', "expected , or ]");
        }
        m_text.Leave();
    }

    // Numbers that the field cannot hold leave it as it is.
    template <class T>
    void Number(T& value) {
        using Wide = std::conditional_t<std::is_floating_point_v<T>, T,
                                        std::conditional_t<std::is_signed_v<T>, long long, unsigned long long>>;
        Wide number = value;
        ReadNumber(m_text.Number(), number);
        if (static_cast<Wide>(static_cast<T>(number)) == number) value = static_cast<T>(number);
    }

    void NextKey() {
        ++m_keysRead;
        m_hasKey = m_text.Take(',');
        if (m_hasKey)
            m_key = m_text.Key();
        else
            m_text.Expect('}', "expected , or }");
    }

    // null, or a value of another kind than the field's: the field keeps what it has.
    void SkipOtherKind() {
        if (m_text.AtTop()) Scanner::Fail("expected an object");
        m_text.SkipValue();
    }

    void Spend(size_t bytes) {
        if (bytes > m_left) Scanner::Fail("too large when read");
        m_left -= bytes;
    }

    Scanner m_text;
    size_t m_left;
    std::string_view m_key;
    size_t m_keysRead = 0;
    bool m_hasKey = false;
};

}  // namespace engine::json
