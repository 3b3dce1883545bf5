#include "foundation/dialogs/dialogs.h"

#include "engine/gfx/text/tags.h"
#include "foundation/dialogs/modal_manager.h"

namespace ostrel {

Wording Wording::WithTags(std::string markup) {
    Wording wording(std::move(markup));
    wording.m_hasTags = true;
    return wording;
}

std::string Wording::Plain() const {
    return m_hasTags ? engine::PlainText(m_text) : m_text;
}

std::string Wording::Markup() const {
    return m_hasTags ? m_text : engine::EscapeTags(m_text);
}

void Tell(const Wording& title, const Wording& message) {
    Tell(nullptr, title, message, {});
}

void Tell(engine::Owner owner, const Wording& title, const Wording& message, std::function<void()> then,
          const Wording& button) {
    if (auto* dialogs = ModalManager::Self())
        dialogs->ShowModal(title.Plain(), message.Markup(), button.Plain(), Guard(std::move(owner), std::move(then)));
}

void Ask(engine::Owner owner, const Question& question, std::function<void()> onConfirm,
         std::function<void()> onCancel) {
    auto* dialogs = ModalManager::Self();
    if (!dialogs) return;
    if (question.isAboveAll) dialogs = &dialogs->AboveAll();
    const auto tone = question.isDeleting ? ModalManager::Tone::Danger : ModalManager::Tone::Plain;
    dialogs->ShowModal(question.title.Plain(), question.message.Markup(), question.confirm.Plain(),
                       Guard(owner, std::move(onConfirm)), question.cancel.Plain(), Guard(owner, std::move(onCancel)),
                       tone);
}

void AskBeforeDeleting(engine::Owner owner, Question question, std::function<void()> onConfirm,
                       std::function<void()> onCancel) {
    question.isDeleting = true;
    Ask(std::move(owner), question, std::move(onConfirm), std::move(onCancel));
}

engine::Awaited<bool> Asked(const Question& question) {
    engine::Awaited<bool> isSure;
    Ask(ModalManager::Self(), question, isSure.Receiver(true), isSure.Receiver(false));
    return isSure;
}

engine::Awaited<bool> Told(const Wording& title, const Wording& message) {
    engine::Awaited<bool> hasRead;
    Tell(ModalManager::Self(), title, message, hasRead.Receiver(true));
    return hasRead;
}

void Announce(const Wording& title, const Wording& message) {
    Announce([title = title.Plain(), message = message.Markup()](ModalManager& dialogs) {
        dialogs.ShowModal(title, message, TextOf("CONTINUE"));
    });
}

void Announce(std::function<void(ModalManager& dialogs)> show) {
    if (!ModalManager::Self()) return;
    ModalManager& dialogs = ModalManager::Self()->AboveAll();
    if (!dialogs.IsUp()) return show(dialogs);
    dialogs.Start([&dialogs, show]() -> engine::Routine {
        const auto isFree = [&dialogs] { return !dialogs.IsUp(); };
        co_await engine::Until(isFree);
        show(dialogs);
    });
}

}  // namespace ostrel
