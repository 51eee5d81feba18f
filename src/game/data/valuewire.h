// Records as JSON, read and written like the bodies of messages (net/wire.h): each names its fields once.
//
//     struct Standing {
//         int place = 0;
//         std::string name;
//         void fields(auto& w) {
//             w.i32(place);
//             w.str(name);
//         }
//     };
//     const auto first = readValue<Standing>(entry(answer, 0));  // [1, "Ann"]
//     const Value told = first;                                  // the same again
//
// A record is a list, whose entries follow one another, or an object, whose members are named().
#pragma once
#include <cmath>
#include <functional>
#include <nlohmann/json.hpp>
#include <vector>

#include "game/data/records.h"

namespace solvane {

// What is missing or null stays as it was: the field's default. A number may stand as a text.
class ValueReader {
  public:
    explicit ValueReader(const Value& record) : record_(record) {}

    // Each takes one entry or several that follow one another.
    void i32(auto&... numbers) { (take(next(), numbers), ...); }
    void u32(auto&... numbers) { (take(next(), numbers), ...); }
    void real(auto&... numbers) { (take(next(), numbers), ...); }
    void str(auto&... texts) { (take(next(), texts), ...); }
    void row(auto&... records) { (take(next(), records), ...); }  // with a fields() of their own
    void rows(auto&... lists) { (take(next(), lists), ...); }     // of such records
    void goods(std::vector<GoodsRecord>& items) { items = goodsRecords(next()); }
    void skip(int entries) { at_ += static_cast<std::size_t>(entries); }
    // What has a form of its own: `from` makes it of a value, `to` a value of it.
    void as(auto& field, auto from, auto /*to*/) { field = from(next()); }

    void named(const char* name, auto& field) {
        fits_ &= record_.is_object();
        take(member(record_, name), field);
    }

  private:
    const Value& next() {
        fits_ &= record_.is_array();
        return entry(record_, at_++);
    }

    // Whether it was told.
    template <class T>
    static bool take(const Value& told, T& field) {
        if (told.is_null()) return false;
        if constexpr (std::is_same_v<T, Value>) {
            field = told;
        } else if constexpr (std::is_same_v<T, std::string>) {
            field = asText(told);
        } else if constexpr (std::is_integral_v<T>) {
            field = static_cast<T>(asInt(told));
        } else if constexpr (std::is_floating_point_v<T>) {
            const double number = asReal(told);
            if (!std::isfinite(number)) return false;
            field = number;
        } else if constexpr (requires { field.has_value(); }) {
            typename T::value_type value{};
            if (take(told, value)) field = std::move(value);
        } else if constexpr (requires { field.emplace_back(); }) {
            field.clear();
            if (!told.is_array()) return false;
            for (const Value& row : told) take(row, field.emplace_back());
        } else {
            ValueReader in(told);
            field.fields(in);
            return in.fits_;
        }
        return true;
    }

    const Value& record_;
    std::size_t at_ = 0;
    bool fits_ = true;  // a list or an object, as the record is one
};

class ValueWriter {
  public:
    void i32(const auto&... numbers) { (put(numbers), ...); }
    void u32(const auto&... numbers) { (put(numbers), ...); }
    void real(const auto&... numbers) { (put(numbers), ...); }
    void str(const auto&... texts) { (put(texts), ...); }
    void row(const auto&... records) { (put(records), ...); }
    void rows(const auto&... lists) { (put(lists), ...); }
    void goods(const std::vector<GoodsRecord>& items) { put(items); }
    void skip(int entries) {
        while (entries-- > 0) put(0);
    }
    void as(const auto& field, auto /*from*/, auto to) { put(std::invoke(to, field)); }

    void named(const char* name, const auto& field) {
        if (Value value = valueOf(field); !value.is_null()) record_[name] = std::move(value);
    }

    Value take() { return record_.is_null() ? Value::array() : std::move(record_); }

  private:
    void put(const auto& field) { record_.push_back(valueOf(field)); }
    template <class T>
    static Value valueOf(const T& field) {
        if constexpr (requires { field.has_value(); }) {
            return field ? Value(*field) : Value();
        } else {
            return Value(field);
        }
    }
    Value record_;
};

template <class Record>
Record readValue(const Value& told, Record record = {}) {
    ValueReader in(told);
    record.fields(in);
    return record;
}

// Makes a Value of a record wherever one is wanted.
template <class Record>
requires requires(Record record, ValueWriter w) { record.fields(w); }
void to_json(Value& told, const Record& record) {
    ValueWriter out;
    const_cast<Record&>(record).fields(out);  // writing changes nothing
    told = out.take();
}

}  // namespace solvane
