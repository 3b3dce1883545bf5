#pragma once
#include "patches/rules/codes/personalization_code_records.h"

namespace ostrel {

// The codes of one patch, to be booked for one kit.
struct CodeBooking {
    std::string hash;
    std::string codeJRTU, codeSR;  // without a senior code there is only one
    std::string sku, brochureCode, teamId;
    std::string logoLibraryID;  // not sent: it tells whether a code in use is this logo's
};

// What the user is told about the service's answer.
struct CodeVerdict {
    enum class Kind { Accepted, Doubtful, Refused };
    Kind kind = Kind::Accepted;
    std::string message;
};

// There is at least one result; a single one serves both codes.
CodeVerdict JudgeCodes(const CodeBooking& booking, const std::vector<PersonalizationCodeValidityResponse>& results);

}  // namespace ostrel
