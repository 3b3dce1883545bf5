#include "store/send/contact_rules.h"

#include <gtest/gtest.h>

namespace ostrel {
namespace {

TEST(ContactForm, EachFieldCanHoldItBack) {
    using Form = SendToStoreInfo;
    const Form filled{.user_Name = "Marco",
                      .user_Surname = "Neri",
                      .user_Email = "m@club.example",
                      .user_Phone = "0123456789",
                      .clubName = "Aurora",
                      .numberOfMembers = "1 - 50",
                      .sport = "RUGBY"};
    const struct {
        std::string Form::* field;
        const char* text;
        bool isComplete;
    } cases[] = {
        {&Form::user_Name, " ", true},
        {&Form::user_Name, "", false},
        {&Form::user_Surname, "", false},
        {&Form::clubName, "", false},
        {&Form::sport, "", false},
        {&Form::numberOfMembers, "", false},
        {&Form::user_Email, "a_b.c+d-e@my-club.co.uk", true},
        {&Form::user_Email, "", false},
        {&Form::user_Email, "m@club", false},
        {&Form::user_Email, "m n@club.example", false},
        {&Form::user_Email, "m@my_club.example", false},
        {&Form::user_Email, "m@club.example\n", false},
        {&Form::user_Phone, "٠١٢٣", true},
        {&Form::user_Phone, "", false},
        {&Form::user_Phone, "+3902123", true},
        {&Form::user_Phone, "+", false},
        {&Form::user_Phone, "+39 02", false},
        {&Form::user_Phone, "02-123", false},
    };
    for (const auto& c : cases) {
        Form form = filled;
        form.*c.field = c.text;
        EXPECT_EQ(IsContactFormComplete(form), c.isComplete) << "case " << &c - cases;
    }
}

}  // namespace
}  // namespace ostrel
