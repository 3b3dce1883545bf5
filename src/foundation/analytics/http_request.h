#pragma once
#include "engine/core/component.h"
#include "engine/core/fields.h"
#include "foundation/widgets/ui_input_field.h"

namespace ostrel {

// For developers: sends events to the analytics service by hand, to see what it makes of them.
class HttpRequest : public engine::Component {
public:
    bool isDebug = false;  // to the address that only checks events
    bool onStart = false;  // sends the sample by itself
    UI_PARTS(UI_InputField, eventNameField);
    std::string eventName = "test_event", eventCategory, eventAction, eventLabel;
    int eventValue = 0;
    std::string apiSecret, measurementId;  // its own, so that tests stay out of the application's numbers

    void SendScriptedEvent();    // a sample, under the name in the field if there is one
    void SendParametricEvent();  // category, action, label and value from above
    void OnStart() override;
    UI_FIELDS(isDebug, onStart, eventName, eventCategory, eventAction, eventLabel, eventValue, apiSecret, measurementId)

private:
    void Post(std::string body) const;
};

}  // namespace ostrel
