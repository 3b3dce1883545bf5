#pragma once
#include <string>

#include "engine/core/records/record.h"

namespace ostrel {

// The contact form that a guest sends to a shop with a kit or a custom bundle.
struct SendToStoreInfo {
    std::string targetStoreID;
    std::string user_Name;
    std::string user_Surname;
    std::string user_Email;
    std::string user_Phone;
    std::string clubName;
    std::string p_iva;
    std::string numberOfMembers;
    std::string sport;
    std::string currentBrand;
    std::string sendDate;
    std::string colorNumber1;
    std::string fallbackColor1HEX;
    std::string colorNumber2;
    std::string fallbackColor2HEX;
    std::string colorNumber3;
    std::string fallbackColor3HEX;

    JSON_FIELDS(targetStoreID, user_Name, user_Surname, user_Email, user_Phone, clubName, p_iva, numberOfMembers, sport,
                currentBrand, sendDate, colorNumber1, fallbackColor1HEX, colorNumber2, fallbackColor2HEX, colorNumber3,
                fallbackColor3HEX)
};

}  // namespace ostrel
