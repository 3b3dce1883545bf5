#include "devtools/showcase/showcase.h"

#include "engine/core/files/files.h"
#include "engine/core/text/text.h"
#include "engine/scene/shapes.h"
#include "engine/scene/space.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"
#include "zoltlib/audio/zolt_audio_manager.h"
#include "zoltlib/colliders/zolt_primitive_colliders_creator.h"
#include "zoltlib/debugging/screen_shotters.h"
#include "zoltlib/debugging/zolt_console.h"
#include "zoltlib/debugging/zolt_fps_counter.h"
#include "zoltlib/debugging/zolt_time_scale_manager.h"
#include "zoltlib/easing/easing_components.h"
#include "zoltlib/easing/easing_manager.h"
#include "zoltlib/effects/movers.h"
#include "zoltlib/effects/spawn_effects.h"
#include "zoltlib/game/zolt_camera_fader.h"
#include "zoltlib/game/zolt_scene_manager.h"
#include "zoltlib/paths/path_mesh.h"

namespace ostrel {
namespace {

class RailTemplate : public engine::Template {
    engine::Object* Build(engine::Object& parent) const override {
        engine::Object* rail = parent.AddChild("Rail", false);
        for (const std::string_view name : {"start", "middle", "end"}) {
            const engine::Colour colour =
                name == "middle" ? engine::Colour{0.5f, 0.55f, 0.6f, 1} : engine::Colour{0.05f, 0.5f, 0.3f, 1};
            auto* piece = rail->AddChild(std::string(name))
                              ->Add<engine::MeshRenderer>(engine::BoxMesh({0.25f, 0.08f, 0.5f}, {0.125f, -0.3f, 0}));
            piece->SetMaterials({engine::LitMaterial(colour)});
        }
        return rail;
    }
};

// Stays through both scenes, with the camera and the managers; it goes when any other scene comes.
class ShowcaseHost : public engine::Component, public engine::Findable<ShowcaseHost> {
public:
    void OnWake() override {
        engine::SceneSettings::Of(GetWorld()).templates["rail"] = std::make_shared<RailTemplate>();
        GetWorld().GetScenes().OnLoaded().Add(this, [this](const std::string& scene) {
            if (!engine::MemberNamed<GAMESCENE>(scene)) GetObject().Parent()->Destroy();
        });
        engine::Object& object = *GetObject().AddChild("Audio", false);
        auto& audio = *object.Add<ZoltAudioManager>();
        audio.masterMixer = engine::MakeShared<engine::AudioMixer>();
        audio.masterMixer->groups.emplace_back(engine::MakeShared<engine::AudioMixerGroup>())->name = "Effects";
        audio.GROUPS = {{"Effects", {{"whistle", {{engine::AudioClip::Tone("whistle", 880, 1)}}}}}};
        object.SetActive(true);
    }
    void OnDestroy() override {
        GetWorld().GetClock().SetTimeScale(1);
        if (auto* settings = engine::SceneSettings::Self()) settings->isEdited = false;
        EasingManager::play();
    }
};

// A button that changes to `scene` behind the fade.
class ShowcaseDoor : public engine::Component {
public:
    GAMESCENE scene{};
    SCENE_FIELDS(scene)
    void OnWake() override {
        Get<engine::Button>()->onClick.Add(this, [this] {
            if (auto* scenes = ZoltSceneManager::Self()) scenes->LoadScene(scene);
        });
    }
};

// Stands in for an editor: its buttons are the commands of the components, and it tells how they are doing.
class ShowcasePanel : public engine::Component {
public:
    void OnWake() override;
    void OnFrame() override;

private:
    void ShowBoxes();
    UI_PARTS(PathScript, track);
    UI_PARTS(SpawnEffect, crate);
    UI_PARTS(ZoltPrimitiveCollidersCreator, model);
    UI_PARTS(ZoltMobileScreenShotter, photographer);
    UI_PARTS(engine::Button, ride, edit, spawn, makeBoxes, whistle, photograph);
    UI_PARTS(engine::Label, status);
    std::string m_last;
};

void ShowcasePanel::OnWake() {
    ride->onClick.Add(this, [this] {
        m_last = "The cart is under way";
        Easing::easePath(track->easingTarget.Get(), *track, track->easingTime)
            ->alignPathWithSpeed(track->alignWithSpeed)
            .setOnEasingComplete([this](Easing&) { m_last = "The cart has arrived"; }, this);
    });
    edit->onClick.Add(this, [this] {
        bool& isEdited = engine::SceneSettings::Of(GetWorld()).isEdited;
        isEdited = !isEdited;
        m_last = isEdited ? "Edited: the path shows its preview" : "Playing";
    });
    spawn->onClick.Add(this, [this] {
        const bool show = crate->state == SpawnEffect::STATE::Hided || crate->state == SpawnEffect::STATE::Hiding;
        crate->Show(show, -1, [this, show] { m_last = show ? "The crate is shown" : "The crate is hidden"; });
    });
    makeBoxes->onClick.Add(model.Get(), &ZoltPrimitiveCollidersCreator::Calculate);
    whistle->onClick.Add(this, [] { ZoltAudioManager::Self()->PlaySFX("Effects", "whistle"); });
    photograph->onClick.Add(this, [this] {
        photographer->CMD_MAKESCREENSHOT();
        m_last = engine::Format("Screenshots in the data folder: {0}",
                                engine::ListFiles(photographer->saveDirFullPath()).size());
    });
}

void ShowcasePanel::OnFrame() {
    if (model->isCalculating) {
        model->Advance();
        m_last = model->statusText;
        if (!model->isCalculating) ShowBoxes();
    }
    const auto* audio = ZoltAudioManager::Self();
    status->SetText(audio && audio->usedSFXcount() > 0 ? "A whistle sounds" : m_last);
}

void ShowcasePanel::ShowBoxes() {
    m_last = engine::Format("The model became {0} boxes", model->colliderCounter);
    model->Get<engine::MeshRenderer>()->SetEnabled(false);
    engine::Object& holder = *model->GetObject().Find("Colliders");
    holder.DestroyChildren();
    for (float shade = 0; const auto* box : engine::ComponentsBelow<engine::BoxCollider>(holder)) {
        shade = std::fmod(shade + 0.37f, 1.0f);
        holder.AddChild("box")
            ->Add<engine::MeshRenderer>(box->Surface())
            ->SetMaterials({engine::LitMaterial({0.95f, 0.35f + 0.4f * shade, 0.1f, 1})});
    }
}

engine::Object& AddPanelOnCanvas(engine::Object& scene, const char* panel, int order = 0) {
    engine::Object& canvas = engine::Interface::Of(scene.GetWorld()).AddCanvas(scene, panel, order);
    engine::Panels::Self().Load(panel, canvas);
    return canvas;
}

}  // namespace

void BuildShowcase(engine::Object& scene) {
    if (!ShowcaseHost::Self()) scene.GetWorld().GetScenes().Keep(AddPanelOnCanvas(scene, "ShowcaseHost", 1));
    AddPanelOnCanvas(scene, "Showcase");
}

void RegisterShowcase(engine::World& world) {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<AllEasings>("AllEasings");
    panels.AddComponent<EasingManager>("EasingManager");
    panels.AddComponent<PathMesh>("PathMesh");
    panels.AddComponent<PathNodeHelper>("PathNodeHelper");
    panels.AddComponent<PathScript>("PathScript");
    panels.AddComponent<ShowcaseDoor>("ShowcaseDoor");
    panels.AddComponent<ShowcaseHost>("ShowcaseHost");
    panels.AddComponent<ShowcasePanel>("ShowcasePanel");
    panels.AddComponent<SpawnEffect_Scale>("SpawnEffect_Scale");
    panels.AddComponent<ZoltCameraFader_Matrix>("ZoltCameraFader_Matrix");
    panels.AddComponent<ZoltConsole>("ZoltConsole");
    panels.AddComponent<ZoltFloater>("ZoltFloater");
    panels.AddComponent<ZoltFpsCounter>("ZoltFpsCounter");
    panels.AddComponent<ZoltFpsCounter_canvas>("ZoltFpsCounter_canvas");
    panels.AddComponent<ZoltMobileScreenShotter>("ZoltMobileScreenShotter");
    panels.AddComponent<ZoltPrimitiveCollidersCreator>("ZoltPrimitiveCollidersCreator");
    panels.AddComponent<ZoltSceneManager>("ZoltSceneManager");
    panels.AddComponent<ZoltTimeScaleManager>("ZoltTimeScaleManager");
    world.GetScenes().Register("ShowcaseCurves",
                               {[](engine::Object& scene) { AddPanelOnCanvas(scene, "ShowcaseCurves"); }});
}

}  // namespace ostrel
