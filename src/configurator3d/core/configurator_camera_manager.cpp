#include "configurator3d/core/configurator_camera_manager.h"

#include "configurator3d/core/bundle_use.h"
#include "configurator3d/core/services.h"
#include "configurator3d/core/turntable_film.h"
#include "engine/core/files/files.h"
#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "engine/gfx/stage/mesh_renderer.h"
#include "engine/platform/application.h"
#include "engine/platform/video_writer.h"
#include "foundation/log_manager.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {

using engine::Contains;
using engine::MemberName;

ConfiguratorCameraManager::ConfiguratorCameraManager() : m_table(StageCameraTable::Shipped()) {}
ConfiguratorCameraManager::~ConfiguratorCameraManager() = default;

void ConfiguratorCameraManager::Init() {
    for (const StageCamera& camera : m_table.positions)
        if (const auto position = engine::MemberNamed<CameraPositionEnum>(camera.name)) m_cameras[*position] = camera;
    m_shown = m_cameras[CurrentCameraPosition];
    engine::VideoWriter::DeleteUnfinished(VideoFilePath());
}

std::vector<std::string> ConfiguratorCameraManager::GetAllCameraNameByProductType(CustomProductType type) const {
    std::vector<std::string> names;
    for (const StageCamera& camera : m_table.positions)
        if (type != CustomProductType::NONE && camera.product == type) names.push_back(camera.name);
    return names;
}

// --- positions

void ConfiguratorCameraManager::Activate(CameraPositionEnum position) {
    CurrentCameraPosition = position;
    if (m_shown == m_cameras[position]) return m_move.Stop();
    // The target is looked up anew in every step: the user may turn it meanwhile.
    const auto move = [this, from = m_shown](float amount) {
        m_shown = StageCamera::Between(from, m_cameras[CurrentCameraPosition], amount);
    };
    m_move = GetWorld().GetTweens().Play(engine::Tween(moveTime, move).SetEase(engine::Ease::CubicOut).Of(this));
}

void ConfiguratorCameraManager::EnableCameraPosition(CameraPositionEnum position) {
    m_isRotationEnabled = Contains(MemberName(position), "DEFAULT");
    Activate(position);
}

void ConfiguratorCameraManager::ChangeCameraPosition(CameraPositionEnum position) {
    if (position != CurrentCameraPosition) Activate(position);
}

void ConfiguratorCameraManager::EnableDefaultCameraPosition(CameraPositionEnum position) {
    const auto original = std::ranges::find(m_table.positions, MemberName(position), &StageCamera::name);
    if (original != m_table.positions.end()) m_cameras[position] = *original;
    m_defaultPosition = position;
    EnableCameraPosition(position);
}

void ConfiguratorCameraManager::BackCameraPosition() {
    const std::string name = MemberName(CurrentCameraPosition);
    for (const auto& [part, position] :
         {std::pair("SHORTS", CameraPositionEnum::SHORTS_DEFAULT),
          std::pair("SHIRT", CameraPositionEnum::SHIRT_DEFAULT), std::pair("SOCKS", CameraPositionEnum::SOCKS_DEFAULT)})
        if (Contains(name, part)) return EnableCameraPosition(position);
}

engine::Camera ConfiguratorCameraManager::MainCamera() const {
    return (m_film ? m_film->CurrentCamera() : m_shown).ToCamera();
}

// --- turning the product

void ConfiguratorCameraManager::RotateMannequinGesture(const PanGesture& gesture) {
    auto* panel = IConfiguratorPanel::Find();
    if (!m_isRotationEnabled || m_film || (panel && panel->IsLoading())) return;
    using State = PanGesture::State;
    m_isRotating = gesture.state == State::Began || gesture.state == State::Executing;
    if (gesture.state == State::Began) {
        m_rotationReset.Stop();
        StopAutorotate();
    }
    if (gesture.state == State::Ended) m_angularVelocity = 0;
    if (gesture.state != State::Executing) return;
    m_angularVelocity -= GetWorld().GetClock().Delta() * gesture.movement * RotateSpeed * 0.5f;
    m_cameras[m_defaultPosition].turn += m_angularVelocity;
    if (!m_move.IsRunning()) m_shown = m_cameras[CurrentCameraPosition];
    m_angularVelocity *= Dampening;
}

void ConfiguratorCameraManager::SetDefaultMannequinRotation(bool immediate, Action onComplete) {
    constexpr float kSeconds = 0.5f;
    StopAutorotate();
    const auto turn = [container = MannequinContainer,
                       from = MannequinContainer->GetTransform().rotation](float amount) {
        if (container) container->GetTransform().rotation = glm::slerp(from, glm::quat(1, 0, 0, 0), amount);
    };
    engine::Tween tween(immediate ? 0 : kSeconds, turn);
    if (onComplete) tween.OnDone(std::move(onComplete));
    m_rotationReset = GetWorld().GetTweens().Play(tween.Of(this));
}

void ConfiguratorCameraManager::StartAutorotate() {
    constexpr float kDelay = 5, kSecondsATurn = 20;
    StopAutorotate();
    const auto start = std::make_shared<glm::quat>(1, 0, 0, 0);
    engine::Tween turn(
        kSecondsATurn,
        [this, start](float amount) {
            MannequinContainer->GetTransform().rotation =
                glm::angleAxis(glm::radians(-360 * amount), glm::vec3(0, 1, 0)) * *start;
        },
        [this, start] { *start = MannequinContainer->GetTransform().rotation; });
    turn.SetEase(engine::Ease::Linear).SetLoops(engine::Tween::kEndless).Of(this);
    m_autorotation = GetWorld().GetTweens().Play(
        engine::Tween::Delay(kDelay, [this, turn] { m_autorotation = GetWorld().GetTweens().Play(turn); }).Of(this));
}

void ConfiguratorCameraManager::StopAutorotate() {
    m_autorotation.Stop();
}

// --- pictures and films

engine::Picture ConfiguratorCameraManager::PhotographProduct(ScreenshotType type, ScreenshotPosition position,
                                                             int width, int height) {
    if (LogManager::Self().LogGenerateCustomScreenshot)
        engine::Log(engine::Format("<color=orange> Take 3D Custom Screenshot {0} - {1} </color>", MemberName(type),
                                   MemberName(position)));
    constexpr float kTurns[] = {0, 180, 90, 270};
    StageCamera camera = m_table.Screenshot(type);
    camera.turn += kTurns[static_cast<size_t>(position)];
    if (!m_photographer) m_photographer = std::make_unique<engine::SceneView>(*MannequinContainer);
    m_photographer->camera = camera.ToCamera();
    m_photographer->ground = engine::StageGround::None;
    // The same product gives the same picture, however the user has turned it.
    glm::quat& rotation = MannequinContainer->GetTransform().rotation;
    const glm::quat before = std::exchange(rotation, glm::quat(1, 0, 0, 0));
    engine::Picture picture = m_photographer->TakePicture(width, height);
    rotation = before;
    return picture;
}

std::string ConfiguratorCameraManager::TakeProductScreenshot(ScreenshotType type, ScreenshotPosition position,
                                                             int width, int height) {
    return engine::EncodePng(PhotographProduct(type, position, width, height));
}

std::string ConfiguratorCameraManager::VideoFilePath() const {
    return engine::JoinPath(engine::Application::Current().FilesFolder(), videoDefaultFileName);
}

void ConfiguratorCameraManager::RecordVideo(std::vector<CustomProductType> products, PathAction onComplete) {
    SetDefaultMannequinRotation(true);
    m_onFilmComplete = std::move(onComplete);
    m_film = std::make_unique<TurntableFilm>(*MannequinContainer, VideoFilePath(), m_table, engine::VideoFormat{},
                                             recordAudio ? Get<engine::AudioSource>() : nullptr, std::move(products));
    OnRecording.Raise(true);
}

float ConfiguratorCameraManager::RecordingProgress() const {
    return m_film ? m_film->Progress() : 0;
}

void ConfiguratorCameraManager::OnFrame() {
    if (!m_film) return;
    m_film->Continue();
    if (!m_film->IsDone()) return;
    const std::string path = m_film->TakePath();
    engine::Log("Save Path: " + path);
    StopRecording();
    std::exchange(m_onFilmComplete, {})(path);
}

void ConfiguratorCameraManager::StopRecording() {
    if (!std::exchange(m_film, nullptr)) return;
    ActivateFiller(OstrelSport::NONE, OstrelGender::M, FillerType::SHIRT);
    OnRecording.Raise(false);
}

void ConfiguratorCameraManager::ActivateFiller(OstrelSport sport, OstrelGender gender, FillerType type,
                                               Action onComplete) {
    if (m_filler) m_filler->Destroy();
    const auto finish = [onComplete] {
        if (onComplete) onComplete();
    };
    if (sport == OstrelSport::NONE) return finish();
    auto& bundles = *AssetBundleManager::Self();
    const std::string url = bundles.Get3DProductIconAndFillersAssetBundleURLBySport(sport);
    const auto onModel = [this, url, finish](const ModelPtr& model) {
        const BundleUse use(url);
        if (model)
            m_filler = engine::AddModel(*MannequinContainer, "Filler", *model,
                                        engine::MakeShared<engine::Material>(engine::Shader::Solid));
        finish();
    };
    const auto release = [url] { BundleUse::EndFailed(url); };
    const auto onError = [release, finish] {
        release();
        finish();
    };
    bundles.Get3DProductFillerPrefabFromSport(sport, type, gender, engine::Guard(this, onModel, release),
                                              engine::Guard(this, onError, release));
}

}  // namespace ostrel
