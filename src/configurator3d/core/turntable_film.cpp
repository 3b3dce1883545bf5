#include "configurator3d/core/turntable_film.h"

namespace ostrel {

TurntableFilm::TurntableFilm(engine::Object& stage, std::string path, const StageCameraTable& table,
                             const engine::VideoFormat& format, engine::AudioSource* sound,
                             std::vector<CustomProductType> products)
    : m_table(table),
      m_products(std::move(products)),
      m_format(format),
      m_view(stage),
      m_sound(sound),
      m_writer(std::move(path), format, sound ? sound->Render(table.filmSeconds) : std::vector<float>()),
      m_frames(std::max(1, static_cast<int>(table.filmSeconds * static_cast<float>(format.framesPerSecond)))) {
    if (m_sound) m_sound->Play();
}

TurntableFilm::~TurntableFilm() {
    if (m_sound) m_sound->Stop();
}

void TurntableFilm::Continue() {
    if (m_frame >= m_frames || !m_writer.IsReady()) return;
    m_view.camera = CurrentCamera().ToCamera();
    m_writer.Add(m_view.TakePicture(m_format.width, m_format.height));
    if (++m_frame == m_frames) m_writer.Finish();
}

}  // namespace ostrel
