/*
 * Translates actions and hits between structs and the nested lists that clients exchange. Writing
 * is plain; reading goes row by row and drops or bounds what doesn't fit, so that the rest of a
 * message still counts. The rows' layouts must match in both directions.
 */
#include "game/battle/core/records.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "platform/base/numbers.h"

namespace solvane {
namespace {

// Covers from up to but not including to. The row must be that long: callers compare its size
// first.
bool areNumbers(const Value& row, std::size_t from, std::size_t to) {
    for (std::size_t i = from; i < to; ++i) {
        if (!row[i].is_number()) return false;
    }
    return true;
}

// Whole numbers travel shorter.
Value number(double value) {
    // The bound keeps the value within an int, and what is no number fails it and is returned as
    // it is.
    if (std::abs(value) < 1e8 && value == std::trunc(value)) return cutToInt(value);
    return value;
}

// Far beyond any map. What isn't a number is outside of every bound.
bool isPlace(double x, double y) { return std::abs(x) <= 20000 && std::abs(y) <= 20000; }

// Two full turns are taken off, so the direction stays and the result lies within -360 to 360: 800
// becomes 80, and 370 becomes -350.
double angleFrom(double told) { return std::isfinite(told) ? std::remainder(told, 720) : 0; }
double speedFrom(double told) {
    return std::isfinite(told) ? std::clamp(told, 0.0, ActionRecord::fastest) : ActionRecord::plainSpeed;
}

std::optional<ActionRecord> actionFromValue(const Value& row) {
    if (!row.is_array() || row.empty() || !row[0].is_number()) return std::nullopt;
    ActionRecord record;
    const int kind = cutToInt(row[0].get<double>());
    // A fresh record is already a landing, and whatever else the row holds is ignored.
    if (kind == ActionRecord::landed) return record;
    const std::size_t size = kind == ActionRecord::move ? 4 : 5;
    // The size is compared before areNumbers() indexes the row. Longer rows are accepted and their
    // surplus is ignored.
    if (kind < ActionRecord::move || kind > ActionRecord::shot || row.size() < size || !areNumbers(row, 1, 3)) {
        return std::nullopt;
    }
    record.kind = static_cast<ActionRecord::Kind>(kind);
    record.x = row[1].get<double>();
    record.y = row[2].get<double>();
    if (kind == ActionRecord::move) {
        record.facingRight = truthy(row[3]);
    } else {
        if (!areNumbers(row, 3, 5)) return std::nullopt;
        record.angle = angleFrom(row[3].get<double>());
        record.speed = speedFrom(row[4].get<double>());
    }
    return isPlace(record.x, record.y) ? std::optional(record) : std::nullopt;
}

}  // namespace

// A move is [0, x, y, facingRight], an aim or shot [kind, x, y, angle, speed], a landing just
// [10000].
Value actionsToValue(const ActionRecords& records) {
    Value list = Value::array();
    for (const ActionRecord& r : records) {
        Value row = Value::array({static_cast<int>(r.kind)});
        if (r.kind != ActionRecord::landed) {
            row.push_back(number(r.x));
            row.push_back(number(r.y));
        }
        if (r.kind == ActionRecord::move) row.push_back(r.facingRight);
        if (r.kind == ActionRecord::aim || r.kind == ActionRecord::shot) {
            row.push_back(number(r.angle));
            row.push_back(number(r.speed));
        }
        list.push_back(std::move(row));
    }
    return list;
}

ActionRecords actionsFromValue(const Value& value) {
    ActionRecords records;
    // Too long a message is dropped whole, not cut: 601 rows give no records.
    if (!value.is_array() || value.size() > mostRecords) return records;
    for (const Value& row : value) {
        if (auto record = actionFromValue(row)) records.push_back(*record);
    }
    return records;
}

bool haveShot(const ActionRecords& records) {
    return std::ranges::find(records, ActionRecord::shot, &ActionRecord::kind) != records.end();
}

// Places 5 and 6 hold the position and 7 the shooter, which is where hitsFromValue() looks for
// them.
Value hitsToValue(const HitRows& rows) {
    Value list = Value::array();
    for (const HitRow& r : rows) {
        list.push_back(Value::array({r.victim, r.spill ? 1 : 0, 0, 0, 0, r.x, r.y, r.shooter}));
    }
    return list;
}

HitRows hitsFromValue(const Value& value) {
    HitRows rows;
    if (!value.is_array()) return rows;
    for (const Value& row : value) {
        if (!row.is_array() || row.size() < 8 || !areNumbers(row, 0, 8)) continue;
        auto at = [&](int i) { return cutToInt(row[i].get<double>()); };
        // Tested on the numbers as told, before they are cut to int.
        if (!isPlace(row[5].get<double>(), row[6].get<double>())) continue;
        // The first row of a victim counts; later ones are left out even if they differ.
        if (std::ranges::find(rows, at(0), &HitRow::victim) != rows.end()) continue;
        rows.push_back({at(0), at(1) != 0, at(5), at(6), at(7)});
    }
    return rows;
}

}  // namespace solvane
