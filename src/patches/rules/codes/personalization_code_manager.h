#pragma once
#include <functional>

#include "engine/core/guard.h"
#include "patches/rules/codes/code_verdict.h"

namespace ostrel {

// What the service offers for a typed text.
struct PersonalizationCodes {
    std::vector<std::string> suggested, booked;
    bool hasFailed = false;
};

// The client of the two services for personalisation codes. Each call answers once, unless its owner no longer waits.
class PersonalizationCodeManager {
public:
    // Behind the loading panel. The user hears of refusals, and decides about doubts; true: the codes are this kit's.
    static void ValidateAndBookCodes(engine::Owner owner, const CodeBooking& booking,
                                     std::function<void(bool)> onProcedureComplete);
    static void FetchSuggestedAndBookedCodes(engine::Owner owner, const FetchPersonalizationCodeRequestPayload& request,
                                             std::function<void(PersonalizationCodes)> onComplete);
};

}  // namespace ostrel
