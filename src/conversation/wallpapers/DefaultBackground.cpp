#include "DefaultBackground.h"

DefaultBackground::DefaultBackground(Session session)
    : SessionPart(std::move(session))
    , file(ChatBackgroundFile::ofAllChats(this->session.account.id)) {
    background.load(file);
}

void DefaultBackground::applyToAllChats() {
    if (!session.token())
        throw Interrupted();
    try {
        ChatBackgroundFile::removeOverrides(session.account.id);
    } catch (...) {
        Q_EMIT overridesRemoved(false);
        throw;
    }
    Q_EMIT overridesRemoved(true);
}

#include "moc_DefaultBackground.cpp"
