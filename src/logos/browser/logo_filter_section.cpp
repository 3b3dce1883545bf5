#include "logos/browser/logo_filter_section.h"

namespace ostrel {

void FilterSectionToggleLogoBrowser::OnWake() {
    header->onClick.Add(this, [this] { SetOpen(!filtersList->IsActive()); });
}

void FilterSectionToggleLogoBrowser::SetOpen(bool isOpen) {
    filtersList->SetActive(isOpen);
    arrow->SetName(isOpen ? "chevron-up" : "chevron-down");
}

void FilterSectionToggleLogoBrowser::AddFilter(const LogoFilter& filter) {
    if (std::ranges::any_of(m_entries, [&](const Entry& entry) { return entry.filter.id == filter.id; })) return;
    GetObject().SetActive(true);
    auto* toggle = engine::Instantiate(*filterToggle, *filtersList)->Get<engine::Toggle>();
    toggle->SetText(filter.name);
    toggle->onChanged.Add(this, [this, i = m_entries.size()](bool isOn) { OnFilterTogglePressed(m_entries[i], isOn); });
    m_entries.push_back({filter, toggle});
}

// Every change asks the service again: one a second is enough.
void FilterSectionToggleLogoBrowser::OnFilterTogglePressed(Entry& entry, bool isOn) {
    constexpr double kLockSeconds = 1;
    const double now = GetWorld().GetClock().Time();
    if (now < entry.lockedUntil) return entry.toggle->SetOnWithoutNotify(!isOn);
    entry.lockedUntil = now + kLockSeconds;
    onFilterChanged.Raise(entry.filter, isOn);
}

void FilterSectionToggleLogoBrowser::ResetFilters() {
    for (const Entry& entry : m_entries) entry.toggle->SetOnWithoutNotify(false);
}

void FilterSectionToggleLogoBrowser::RemoveFilters() {
    m_entries.clear();
    filtersList->DestroyChildren();
    GetObject().SetActive(false);
}

}  // namespace ostrel
