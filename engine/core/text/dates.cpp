#include "engine/core/text/dates.h"

#include <ctime>

#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace engine {
namespace {

using std::chrono::days;
using std::chrono::year_month_day;

constexpr Ticks unixEpoch = days(719162);  // since year one
constexpr std::string_view monthNames[] = {"January", "February", "March",     "April",   "May",      "June",
                                           "July",    "August",   "September", "October", "November", "December"};

struct Fields {
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    int64_t fraction = 0;  // in ticks
};

Ticks LocalOffset(Instant instant) {
    auto sinceEpoch = std::chrono::floor<std::chrono::seconds>(instant.sinceYearOne - unixEpoch);
    time_t seconds = static_cast<time_t>(sinceEpoch.count());
    tm local{};
    localtime_r(&seconds, &local);
    return std::chrono::seconds(local.tm_gmtoff);
}

Fields ToFields(Instant instant, Zone zone) {
    if (zone == Zone::Local) instant = instant + LocalOffset(instant);
    Ticks ticks = std::max(instant.sinceYearOne, Ticks(0));
    auto wholeDays = std::chrono::floor<days>(ticks);
    year_month_day date(std::chrono::sys_days(wholeDays - std::chrono::floor<days>(unixEpoch)));
    std::chrono::hh_mm_ss time(ticks - wholeDays);
    return {static_cast<int>(date.year()),
            static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day())),
            static_cast<int>(time.hours().count()),
            static_cast<int>(time.minutes().count()),
            static_cast<int>(time.seconds().count()),
            Ticks(time.subseconds()).count()};
}

std::optional<Instant> ToInstant(const Fields& f, Zone zone) {
    year_month_day date(std::chrono::year(f.year), std::chrono::month(f.month), std::chrono::day(f.day));
    if (f.year < 1 || f.year > 9999 || !date.ok() || f.hour < 0 || f.hour > 23 || f.minute < 0 || f.minute > 59 ||
        f.second < 0 || f.second > 59)
        return std::nullopt;
    Ticks time = std::chrono::hours(f.hour) + std::chrono::minutes(f.minute) + std::chrono::seconds(f.second);
    Instant instant{std::chrono::sys_days(date).time_since_epoch() + unixEpoch + time + Ticks(f.fraction)};
    if (zone == Zone::Utc) return instant;
    // The offset is that of the moment itself: the second guess settles the hours around a change of summer time.
    Instant guess = instant - LocalOffset(instant);
    return instant - LocalOffset(guess);
}

// Reads `least` to `most` digits.
bool ReadDigits(std::string_view& text, size_t least, size_t most, int& value) {
    size_t count = 0;
    int result = 0;
    while (count < most && count < text.size() && text[count] >= '0' && text[count] <= '9')
        result = result * 10 + (text[count++] - '0');
    if (count < least) return false;
    text.remove_prefix(count);
    value = result;
    return true;
}

bool Skip(std::string_view& text, char c) {
    if (!text.starts_with(c)) return false;
    text.remove_prefix(1);
    return true;
}

bool ReadDay(std::string_view& text, Fields& f) {
    std::string_view start = text;
    if (ReadDigits(text, 4, 4, f.year) && Skip(text, '-') && ReadDigits(text, 1, 2, f.month) && Skip(text, '-') &&
        ReadDigits(text, 1, 2, f.day))
        return true;
    text = start;
    return ReadDigits(text, 1, 2, f.month) && Skip(text, '/') && ReadDigits(text, 1, 2, f.day) && Skip(text, '/') &&
           ReadDigits(text, 4, 4, f.year);
}

bool ReadTime(std::string_view& text, Fields& f) {
    if (!ReadDigits(text, 1, 2, f.hour) || !Skip(text, ':') || !ReadDigits(text, 2, 2, f.minute)) return false;
    if (!Skip(text, ':')) return true;
    if (!ReadDigits(text, 2, 2, f.second)) return false;
    if (!Skip(text, '.')) return true;
    int64_t unit = 1'000'000;
    size_t digits = 0;
    for (int digit = 0; ReadDigits(text, 1, 1, digit); unit /= 10, ++digits) f.fraction += digit * unit;
    return digits > 0;
}

// "Z" or an offset; none leaves `offset` empty.
bool ReadZone(std::string_view& text, std::optional<Ticks>& offset) {
    if (Skip(text, 'Z') || Skip(text, 'z')) {
        offset = Ticks(0);
        return true;
    }
    int sign = text.starts_with('-') ? -1 : 1;
    if (!Skip(text, '+') && !Skip(text, '-')) return true;
    int hours = 0, minutes = 0;
    if (!ReadDigits(text, 2, 2, hours) || hours > 14) return false;
    Skip(text, ':');
    if (!text.empty() && (!ReadDigits(text, 2, 2, minutes) || minutes > 59)) return false;
    offset = sign * (std::chrono::hours(hours) + std::chrono::minutes(minutes));
    return true;
}

size_t RunLength(std::string_view pattern) {
    return std::min(pattern.find_first_not_of(pattern.front()), pattern.size());
}

std::string Fraction(int64_t ticks, size_t digits) {
    return ToPadded(ticks, 7).substr(0, std::min<size_t>(digits, 7));
}

}  // namespace

Instant ToInstant(std::chrono::system_clock::time_point time) {
    return {std::chrono::floor<Ticks>(time.time_since_epoch()) + unixEpoch};
}

std::optional<Instant> MakeInstant(int year, int month, int day, int hour, int minute, int second, Zone zone) {
    return ToInstant(Fields{year, month, day, hour, minute, second}, zone);
}

Instant StartOfDay(Instant instant, Zone zone) {
    Fields f = ToFields(instant, zone);
    return MakeInstant(f.year, f.month, f.day, 0, 0, 0, zone).value_or(instant);
}

std::string ToUtcText(Instant instant) {
    return FormatDate(instant, "yyyy-MM-ddTHH:mm:ss.fffffffZ");
}
std::string ToGeneralText(Instant instant, Zone zone) {
    return FormatDate(instant, "MM/dd/yyyy HH:mm:ss", zone);
}

std::string FormatDate(Instant instant, std::string_view pattern, Zone zone) {
    Fields f = ToFields(instant, zone);
    std::string text;
    while (!pattern.empty()) {
        size_t run = RunLength(pattern);
        int digits = static_cast<int>(run);
        switch (pattern.front()) {
            case 'y':
                text += ToPadded(run > 2 ? f.year : f.year % 100, digits);
                break;
            case 'M':
                text += run > 2 ? std::string(monthNames[f.month - 1].substr(0, run == 3 ? 3 : 20))
                                : ToPadded(f.month, digits);
                break;
            case 'd':
                text += ToPadded(f.day, digits);
                break;
            case 'H':
                text += ToPadded(f.hour, digits);
                break;
            case 'h':
                text += ToPadded(f.hour % 12 == 0 ? 12 : f.hour % 12, digits);
                break;
            case 'a':
                text += f.hour < 12 ? "AM" : "PM";
                break;
            case 'm':
                text += ToPadded(f.minute, digits);
                break;
            case 's':
                text += ToPadded(f.second, digits);
                break;
            case 'f':
                text += Fraction(f.fraction, run);
                break;
            case '\'':
                run = std::min(pattern.find('\'', 1), pattern.size() - 1) + 1;
                text += pattern.substr(1, run - 2);
                break;
            default:
                text += pattern.substr(0, run);
        }
        pattern.remove_prefix(run);
    }
    return text;
}

std::optional<Instant> ParseDate(std::string_view input, Zone assumed) {
    std::string trimmed = Trim(input);
    std::string_view text = trimmed;
    Fields f;
    std::optional<Ticks> offset;
    if (!ReadDay(text, f)) return std::nullopt;
    if (Skip(text, 'T') || Skip(text, ' ')) {
        if (!ReadTime(text, f) || !ReadZone(text, offset)) return std::nullopt;
    }
    if (!text.empty()) return std::nullopt;
    auto instant = ToInstant(f, offset ? Zone::Utc : assumed);
    return instant && offset ? *instant - *offset : instant;
}

std::optional<Instant> ParseDateExact(std::string_view text, std::string_view pattern, Zone zone) {
    Fields f;
    while (!pattern.empty()) {
        size_t run = RunLength(pattern);
        // One letter takes one or two digits, more letters take as many digits as letters.
        size_t most = run == 1 ? 2 : run;
        int* field = nullptr;
        switch (pattern.front()) {
            case 'y':
                field = &f.year;
                break;
            case 'M':
                field = &f.month;
                break;
            case 'd':
                field = &f.day;
                break;
            case 'H':
                field = &f.hour;
                break;
            case 'm':
                field = &f.minute;
                break;
            case 's':
                field = &f.second;
                break;
        }
        if (field) {
            if (!ReadDigits(text, run, most, *field)) return std::nullopt;
            // Two digits mean the hundred years up to 2049.
            if (field == &f.year && run <= 2) f.year += f.year < 50 ? 2000 : 1900;
        } else {
            if (!text.starts_with(pattern.substr(0, run))) return std::nullopt;
            text.remove_prefix(run);
        }
        pattern.remove_prefix(run);
    }
    return text.empty() ? ToInstant(f, zone) : std::nullopt;
}

}  // namespace engine
