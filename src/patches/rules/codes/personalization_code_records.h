#pragma once
#include <string>
#include <vector>

#include "engine/core/records/record.h"

// What travels to and from the services of the personalisation codes.
namespace ostrel {

struct PersonalizationCodeValidationRequestPayload {
    std::string Hash;  // of the vector file; empty for letterings
    std::string Code, Sku;
    std::string BrochureCode;  // the kit's formatted code
    std::string TeamId;
    JSON_FIELDS(Hash, Code, Sku, BrochureCode, TeamId)
};
struct PersonalizationCodeValidationRequestPayloadList {
    std::vector<PersonalizationCodeValidationRequestPayload> Codes;  // junior or one size, then senior
    JSON_FIELDS(Codes)
};

struct PatchLogoBrochureRef {
    std::string Code;
    JSON_FIELDS(Code)
};
struct PatchLogoRef {
    std::string Code, Hash;
    std::vector<PatchLogoBrochureRef> Brochures;
    std::vector<std::string> TeamIDs;
    JSON_FIELDS(Code, Hash, Brochures, TeamIDs)
};
struct PatchCodeWarning {
    std::string Code;
    std::vector<PatchLogoRef> Logos;
    JSON_FIELDS(Code, Logos)
};
struct PatchCodeBookingInfo {
    std::string HashVec, BrochureCode, TeamId;
    JSON_FIELDS(HashVec, BrochureCode, TeamId)
};
struct PersonalizationCodeValidityResponse {
    std::string Code;
    bool Success = false;
    std::vector<PatchCodeWarning> Warnings;
    PatchCodeBookingInfo Booking;
    JSON_FIELDS(Code, Success, Warnings, Booking)
};
struct PersonalizationCodeValidityResponseList {
    std::vector<PersonalizationCodeValidityResponse> Results;
    JSON_FIELDS(Results)
};

struct FetchPersonalizationCodeRequestPayload {
    std::string Filter, Hash, Sku;
    std::string BrochureCode;  // here the kit's ID
    std::string TeamId;
    std::string CodeGroup;  // always empty
    JSON_FIELDS(Filter, Hash, Sku, BrochureCode, TeamId, CodeGroup)
};
struct PersonalizationCodeResponse {
    std::string Code;
    bool Booked = false;
    JSON_FIELDS(Code, Booked)
};
struct PatchCodeListResponse {
    std::vector<PersonalizationCodeResponse> Codes;
    JSON_FIELDS(Codes)
};

}  // namespace ostrel
