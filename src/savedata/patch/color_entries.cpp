#include "savedata/patch/color_entries.h"

namespace ostrel {

CSColorScrollerData::CSColorScrollerData(std::string id, engine::Colour color, std::string hex, std::string rgb)
    : pantoneID(std::move(id)), color(color), pantoneHex(std::move(hex)), pantoneRgb(std::move(rgb)) {}

CSColorScrollerData::CSColorScrollerData(const CFColorScrollerData& other)
    : CSColorScrollerData(other.pantoneID, other.color, other.pantoneHex, other.pantoneRgb) {}

CFColorScrollerData::CFColorScrollerData(std::string id, engine::Colour color, std::string hex, std::string rgb,
                                         bool isBrillant, bool isOstrelColor)
    : pantoneID(std::move(id)),
      color(color),
      pantoneHex(std::move(hex)),
      pantoneRgb(std::move(rgb)),
      isBrillant(isBrillant),
      IsOstrelColor(isOstrelColor) {}

CFColorScrollerData::CFColorScrollerData(const ColorData& data)
    : CFColorScrollerData(data.pantoneId, data.color, data.hex, data.rgb, data.isBrillant, false) {}

CFColorScrollerData::CFColorScrollerData(const CSColorScrollerData& other)
    : CFColorScrollerData(other.pantoneID, other.color, other.pantoneHex, other.pantoneRgb, false, false) {}

}  // namespace ostrel
