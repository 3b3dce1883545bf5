#include "configurator3d/core/turntable_film.h"

namespace ostrel {

TurntableFilm::TurntableFilm(engine::Object& stage, std::string path, const StageCameraTable& table,
                             const engine::VideoFormat& format)
    : m_table(table),
      m_format(format),
      m_view(stage),
      m_writer(std::move(path), format),
      m_frames(std::max(1, static_cast<int>(table.filmSeconds * static_cast<float>(format.framesPerSecond)))) {}

void TurntableFilm::Continue() {
    if (m_frame >= m_frames || !m_writer.IsReady()) return;
    m_view.camera = CurrentCamera().ToCamera();
    m_writer.Add(m_view.TakePicture(m_format.width, m_format.height));
    if (++m_frame == m_frames) m_writer.Finish();
}

}  // namespace ostrel
