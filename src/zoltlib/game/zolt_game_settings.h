#pragma once
#include "engine/core/findable.h"
#include "engine/scene/scene_fields.h"
#include "foundation/texts/catalog_manager.h"

namespace ostrel {

// Language, version, reset and fog of a program made from the library. It sets the language when it wakes, so it has no
// place in the application's scenes.
class ZoltGameSettings : public engine::Component, public engine::Findable<ZoltGameSettings> {
public:
    NAMED_MEMBER_ENUM(BuildPlatform, PC, STEAM, PS4, XBOXONE, WIIU)
    NAMED_MEMBER_ENUM(CATALOGUSEMODE, AutoFind, Explicit, GoogleSheet)
    enum class FogMode { None, GridRoom, Game };

    CatalogManager::LANGUAGE language = CatalogManager::LANGUAGE::it;
    BuildPlatform buildPlatform = BuildPlatform::PC;
    CATALOGUSEMODE catalogUseMode = CATALOGUSEMODE::AutoFind;
    SCENE_FIELDS(language, buildPlatform, catalogUseMode)
    engine::Event<> onGameReset;  // behind the fade

    void SetLang(CatalogManager::LANGUAGE wanted);
    bool SetLang(std::string_view name);  // false: there is no such language
    BuildPlatform getBuildPlatform() const { return buildPlatform; }

    // "v1.4.20240305.1407": the version, and when the program's file was made.
    std::string GetVersionNumber() const;
    static std::string VersionText(int major, int minor, int daysSince2000, int doubleSeconds);

    virtual void ResetGame();  // to the scene manager's starting scene
    virtual void QuitGame();
    virtual void SetFogMode(FogMode mode);
    void OnWake() override;

private:
    bool m_resetting = false;
};

}  // namespace ostrel
