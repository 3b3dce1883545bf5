#pragma once
#include "engine/core/files/bundle.h"
#include "engine/core/files/files.h"
#include "refdata/products2d/database_controller.h"
#include "refdata/products2d/sqlite_database_manager.h"
#include "refdata/test_world.h"
#include "startup/content/bundle_names.h"

namespace ostrel {

// For tests: the 2D products that ship, open at once.
inline DatabaseController& AddShippedCatalogue(engine::Object& scene) {
    auto& manager = *scene.AddChild("Catalogue")->Add<SQLiteDatabaseManager>();
    const auto bytes =
        engine::Bundle::OpenFile(manager.bundled2DProductsDatabase)->Read(BundleNames::Database2DFileName);
    manager.SaveDatabaseOnPersistentDataPathFromBytes(bytes.value());
    manager.InitOstrel2DDatabase();
    return *manager.controller;
}

}  // namespace ostrel
