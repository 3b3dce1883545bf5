#pragma once
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/findable.h"
#include "engine/core/records/record.h"

namespace ostrel {

namespace GA4 {

struct ParamsData {
    std::string engagement_time_msec, action, label;
    int value = 0;
    JSON_FIELDS(engagement_time_msec, action, label, value)
};
struct EventData {
    std::string name;
    ParamsData params;
    JSON_FIELDS(name, params)
};
struct PayloadData {
    std::string client_id, user_id, timestamp_micros;
    bool non_personalized_ads = false;
    std::vector<EventData> events;
    JSON_FIELDS(client_id, user_id, timestamp_micros, non_personalized_ads, events)
};
PayloadData PayloadOf(EventData event);  // as of now, by the current user

}  // namespace GA4

// Posts each event to the collection endpoint of the build settings. Without one it reports nothing.
class WebRequestAnalytics : public engine::Component, public engine::Findable<WebRequestAnalytics> {
public:
    void SendEvent(const std::string& category, const std::string& action, const std::string& label, int value);
    bool debugWebRequest = false;  // to the address that only checks events

private:
    std::string GetURL() const;
};

}  // namespace ostrel
