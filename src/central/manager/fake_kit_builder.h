#pragma once
#include "central/manager/kit_builder.h"

namespace ostrel {

// For tests: a kit builder that nobody opens.
struct FakeKitBuilder : IKitBuilder {
    Kit currentKit() override { return nullptr; }
    std::string currentSportString() override { return {}; }
    void CompileBlankKitBuilder(Action) override {}
    bool CompileKitBuilderWithSavedata(Kit) override { return true; }
    bool CompileNewKit(Kit) override { return true; }
    void ShowKitBuilder(bool, Action) override {}
    void QuitKitBuilder(Action) override {}
    void ResetKitBuilder() override {}
    void OnExitFromConfigurator() override {}
    void GenerateUniformsScreenshots(Kit, Uniforms, bool, bool, Action) override {}
    void AddThumb(const std::string&, engine::Shared<engine::Texture>) override {}
    void AddUniformToUpdate(const std::string&) override {}
    void UpdateEditedThumbs() override {}
    void UpdateAllThumbs() override {}
    void SetLastYearInfoByVariantSKU(const Ostrel2D::Model::FullVariant&, engine::Button&) override {}
};

}  // namespace ostrel
