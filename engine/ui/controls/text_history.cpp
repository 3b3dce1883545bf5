#include "engine/ui/controls/text_history.h"

namespace engine {

void TextHistory::Add(State before, State after, Run run) {
    // What is typed over a selection begins a step with it.
    const bool goesOn = run != Run::None && run == m_run && before.caret == before.anchor;
    m_steps.resize(m_done);
    if (goesOn)
        m_steps.back().after = std::move(after);
    else
        m_steps.push_back({std::move(before), std::move(after)});
    m_done = m_steps.size();
    m_run = run;
}

void TextHistory::Clear() {
    m_steps.clear();
    m_done = 0;
    EndRun();
}

const TextHistory::State* TextHistory::Undo() {
    EndRun();
    return m_done == 0 ? nullptr : &m_steps[--m_done].before;
}

const TextHistory::State* TextHistory::Redo() {
    EndRun();
    return m_done == m_steps.size() ? nullptr : &m_steps[m_done++].after;
}

}  // namespace engine
