#include "devtools/old_editor/area_rows.h"

#include "devtools/old_editor/logo_manager_old.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace ostrel {

std::vector<ProjectedArea> AreasOfProduct(const std::string& productID, std::span<const OstrelAreaDescriptor> rows) {
    std::vector<ProjectedArea> areas;
    for (const OstrelAreaDescriptor& row : rows) {
        if (!engine::Contains(row.ProductIDAreaID, productID)) continue;
        const std::vector<float>&place = row.AreaCoordinates, &projector = row.Projectors, &font = row.FontsCoords;
        ProjectedArea& area = areas.emplace_back();
        // For product "P1", a row "P1_B2" leaves "_B2" and then "B2"; the "B" in it puts the area
        // on the back.
        area.tag = engine::Trim(engine::Replace(row.ProductIDAreaID, productID, ""), "_");
        area.face = engine::Contains(area.tag, "B") ? FaceEnum::back : FaceEnum::front;
        area.logoEnabled = engine::Contains(row.AreaType, "L");
        area.textEnabled = engine::Contains(row.AreaType, "T");
        area.numbersEnabled = engine::Contains(row.AreaType, "N");
        // at() throws on a row that is too short: 4 numbers are needed here, 9 for the projector
        // and 5 for the fonts.
        area.SetRect({place.at(0), place.at(1), place.at(2), place.at(3)});
        area.projPos = {projector.at(0), projector.at(1), projector.at(2)};
        // The row holds x, y, z, w at places 3 to 6, as ColumnsOf writes them, but w is handed
        // over first.
        area.projRot = {projector.at(6), projector.at(3), projector.at(4), projector.at(5)};
        area.projScale = projector.at(7);
        area.projWrapping = projector.at(8);
        area.fontsCoords = {font.at(0), font.at(1), font.at(4)};
        area.textOutlineWidth = font.at(2);
        area.numbersOutlineWidth = font.at(3);
        area.baseFontId = LogoManagerOLD::GetFontItByName(row.AreaBaseFont);
        // Keeps places in the row's own font list, not font IDs; names the manager does not know
        // are left out.
        for (int i = 0; i < std::ssize(row.AreaFonts); ++i)
            if (LogoManagerOLD::GetFontItByName(row.AreaFonts[i]) >= 0) area.availableFonts.push_back(i);
    }
    return areas;
}

AreaColumns ColumnsOf(std::span<const ProjectedArea> areas) {
    AreaColumns columns;
    for (const ProjectedArea& area : areas) {
        const engine::Box& rect = area.rect;
        columns.areas += engine::Format("{0}|{1}|{2}|{3}\n", rect.x, rect.y, rect.width, rect.height);
        for (const float number : {area.projPos.x, area.projPos.y, area.projPos.z, area.projRot.x, area.projRot.y,
                                   area.projRot.z, area.projRot.w})
            columns.projectors += engine::ToFixed(number, 2) + "|";
        columns.projectors += engine::Format("{0}|{1}\n", area.projScale, area.projWrapping);
        columns.names += engine::Replace(area.tag, ",", ".") + "\n";
    }
    return columns;
}

engine::Picture GridPicture(float areaAspect, const engine::Colour& fill, const engine::Colour& line) {
    constexpr int kWidth = 200, kCell = 25, kHighest = 4096;
    // An aspect of 2 gives 100 rows; one of 0.01 would give 20000 and is held at 4096.
    const int height = int(std::clamp(kWidth / areaAspect, 1.0f, float(kHighest)));
    engine::Picture grid(kWidth, height, engine::ToPixel(fill));
    // Lines fall on 0, 25 and so on up to 175, and also on 199, so that the right edge is closed;
    // the bottom edge likewise.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < kWidth; ++x)
            if (x % kCell == 0 || x == kWidth - 1 || y % kCell == 0 || y == height - 1)
                grid.At(x, y) = engine::ToPixel(line);
    return grid;
}

}  // namespace ostrel
