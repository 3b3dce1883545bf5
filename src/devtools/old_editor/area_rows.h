#pragma once
#include "devtools/old_editor/item_class.h"
#include "refdata/tables/catalogue_tables.h"

// Between the rows of Areas.csv and the areas of the old editor.
namespace ostrel {

std::vector<ProjectedArea> AreasOfProduct(const std::string& productID, std::span<const OstrelAreaDescriptor> rows);

// Columns to paste into the table: a line for each area.
struct AreaColumns {
    std::string areas, projectors, names;
};
AreaColumns ColumnsOf(std::span<const ProjectedArea> areas);

engine::Picture GridPicture(float areaAspect, const engine::Colour& fill, const engine::Colour& line);

}  // namespace ostrel
