#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/service.h"

// The documents that other screens ask for.
namespace ostrel {

class SavedataCustom;
class SavedataCustomBundle;
class SavedataKit;
class SavedataTeam;
struct SavedataUniform;

// The panel in which a PDF brochure is put together.
class IBrochurePanel : public engine::Service<IBrochurePanel> {
public:
    enum class PDFVersion { Default = 0, ClubShop = 1 };
    enum class PriceTypeEnum { PRICE_TYPE_RRP = 0, PRICE_TYPE_UPAY = 1 };
    struct Request {
        std::shared_ptr<SavedataTeam> team;
        std::vector<std::shared_ptr<SavedataCustomBundle>> customBundles;
        std::vector<std::shared_ptr<SavedataKit>> kits;
        std::vector<std::shared_ptr<SavedataCustom>> customs = {};  // of one bundle; none: all of each
        PDFVersion version = PDFVersion::Default;
        bool useUserInfo = false;
        bool showPrices = false;
        PriceTypeEnum priceType = PriceTypeEnum::PRICE_TYPE_RRP;
        // Only the club shop knows what a product costs with its patches: elsewhere the totals of sections are 0.
        std::function<float(const SavedataUniform&)> finalOrTotalPrice = {};
    };
    virtual ~IBrochurePanel() = default;
    virtual void Show(Request request) = 0;
};

}  // namespace ostrel
