#include "zoltlib/audio/zolt_audio_manager.h"

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/scene/scene_camera.h"
#include "engine/scene/space.h"

namespace ostrel {

void ZoltAudioManager::OnWake() {
    s_self = this;
    if (!m_initialized) Initialize();
    SetMaxMusicVolume(1);
}

engine::AudioSource& ZoltAudioManager::AddSource(Name name, int priority) {
    auto& source = *m_container->AddChild(name)->Add<engine::AudioSource>();
    source.priority = priority;
    source.dopplerLevel = 0;
    source.bypassesReverbZones = true;
    return source;
}

void ZoltAudioManager::Initialize() {
    constexpr int kMostChannels = 256;
    ReleaseAllResources();
    if (m_container) m_container->Destroy();
    m_container = GetObject().AddChild("_AUDIOCHANNELS");
    m_track.volume = 1;
    if (maxSfxChannels > kMostChannels) return engine::LogError("ZoltAudioManager: too many sfx channels!");

    const engine::Object* known = GetWorld().Root().FindDeep("MUSIC");
    m_music = known ? known->Get<engine::AudioSource>() : nullptr;
    if (!m_music) {
        m_music = &AddSource("MUSIC", 0);
        m_music->loops = true;
        m_music->output = musicMixerGroup;
    }
    m_music->SetClip({});
    m_music->SetEnabled(true);
    for (int id = 0; id < maxSfxChannels; ++id) {
        m_channels.push_back({&AddSource("SFXch" + std::to_string(id), 128)});
        m_freeSFX.push_back(id);
    }
    m_audioSourcesInitialized = false;

    if (!m_listener && !forceMainCamera && engine::SceneCamera::Main()) {
        FindListener("Camera (ears)");
        SetMaxMusicVolume(1);
        SetAllSfxGroupsMaxVolume(1);
        SetMasterAudioVolume(1);
    }
    BindMixer();
    m_initialized = true;
    engine::Log("ZoltAudioManager: Initialized");
}

void ZoltAudioManager::FindListener(const char* preferred) {
    const engine::Object* named = forceMainCamera ? nullptr : GetWorld().Root().FindDeep(preferred);
    const auto* camera = named ? named->GetInChildren<engine::SceneCamera>() : engine::SceneCamera::Main();
    if (camera) m_listener = &camera->GetObject();
}

void ZoltAudioManager::BindMixer() {
    if (!masterMixer) return engine::LogError("ZoltAudioManager: Mixer not defined");
    for (Group& group : GROUPS)
        if (const int index = MixerGroupExists(group.GroupName); index >= 0)
            group.mixerGroup = masterMixer->groups[static_cast<size_t>(index)];
        else
            engine::LogError("AudioMixerGroup not found: \"" + group.GroupName + "\", please create it in the Mixer " +
                             masterMixer->name);
}

int ZoltAudioManager::MixerGroupExists(Name name) const {
    for (size_t i = 0; masterMixer && i < masterMixer->groups.size(); ++i)
        if (masterMixer->groups[i]->name == name) return static_cast<int>(i);
    return -1;
}

void ZoltAudioManager::ReleaseAllResources() {
    EndFade(m_musicFade);
    if (m_music) {
        m_music->SetClip({});
        m_music->SetEnabled(false);
    }
    for (Channel& channel : m_channels) {
        Silence(channel);
        channel.source->SetEnabled(false);
    }
    m_channels.clear();
    m_audioclipCache.clear();
    m_usedSFX.clear();
    m_freeSFX.clear();
}

ZoltAudioManager::Clip ZoltAudioManager::MyLoadAudioClipFromCache(Name path, Name name) {
    if (const auto cached = m_audioclipCache.find(name); cached != m_audioclipCache.end()) return cached->second;
    if (const auto found = resources.find(path + name); found != resources.end())
        return m_audioclipCache[name] = found->second;
    engine::LogWarning("ZoltAudioManager: audioclip not found (" + path + name + ")");
    return {};
}

engine::AudioSource& ZoltAudioManager::GetSpeakerSource(Name speaker, const MixerGroup& mixerGroup) {
    engine::Ref<engine::AudioSource>& source = m_voiceSources[speaker];
    if (source) return *source;
    source = &AddSource("VOICE_" + speaker, 0);
    source->output = mixerGroup;
    if (!mixerGroup) engine::LogError("GetSpeakerSource: " + speaker);
    return *source;
}

void ZoltAudioManager::SetMasterAudioVolume(float volume) {
    m_masterVolume = std::clamp(volume, 0.0f, 1.0f);
    ApplyMusicVolume();
}

float ZoltAudioManager::GroupMaxVolume(const Group& group) const {
    if (group.GroupMuted || m_mutedAllSfx) return 0;
    return std::pow(m_masterVolume, exponentialFix) * std::clamp(group.groupMaxVolume, 0.0f, 1.0f);
}

void ZoltAudioManager::SetSFXGroupVolume(Name name, float volume) {
    for (Group& group : GROUPS)
        if (engine::EqualIgnoringCase(group.GroupName, name)) group.groupMaxVolume = std::clamp(volume, 0.0f, 1.0f);
}

void ZoltAudioManager::SetAllSfxGroupsMaxVolume(float volume) {
    for (const Group& group : GROUPS) SetSFXGroupVolume(group.GroupName, volume);
}

void ZoltAudioManager::MuteSFXsByGroup(Name name, bool isMuted) {
    for (Group& group : GROUPS)
        if (engine::EqualIgnoringCase(group.GroupName, name)) group.GroupMuted = isMuted;
}

EasingPtr ZoltAudioManager::FadeOut(engine::AudioSource& source, float seconds, EasingType type,
                                    std::function<void()> then) {
    EasingPtr fade = Easing::easeFloat(source.volume, 0, seconds, type);
    fade->setOnEasingProgressFloat([&source](Easing&, float volume) { source.volume = volume; }, &source)
        .setOnEasingComplete([then = std::move(then)](Easing&) { then(); }, this);
    return fade;
}

void ZoltAudioManager::EndFade(EasingPtr& fade) {
    if (fade) std::exchange(fade, {})->clear();
}

void ZoltAudioManager::OnFrame() {
    for (int id = 0; const Channel& channel : m_channels) {
        if (channel.repeats && !loopingSoundsPaused && !channel.source->IsPlaying()) {
            Manner again = channel.manner;
            again.loop = LoopType::NoLoop;
            again.multiplier = 1;
            MyPlaySFX2(channel.repeats->first, channel.repeats->second, again, id);
        }
        ++id;
    }
    TrackMusic();
}

void ZoltAudioManager::OnLateFrame() {
    if (!m_listener) FindListener("Camera (eye)");
    if (!std::exchange(m_audioSourcesInitialized, true))
        for (Channel& channel : m_channels) channel.source->rolloff = engine::AudioSource::Rolloff::Logarithmic;
    if (m_listener && m_music) m_music->GetObject().GetTransform().SetWorldPosition(engine::PositionOf(*m_listener));

    for (const int id : std::deque(m_usedSFX)) {
        Channel& channel = m_channels[static_cast<size_t>(id)];
        Follow(channel);
        if (!channel.fadeOut && channel.manner.fadeIN > 0)
            channel.source->volume =
                std::min(channel.timer / channel.manner.fadeIN, 1.0f) * std::min(channel.currentVolume, 1.0f);
        channel.timer += GetWorld().GetClock().Delta();
        if (channel.manner.duration != -1 && channel.timer >= channel.manner.duration) channel.source->Stop();
        if (!channel.source->IsPlaying() && !channel.repeats) MyReleaseAudioSource(id);
    }
}

}  // namespace ostrel
