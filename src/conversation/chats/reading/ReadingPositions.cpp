#include "ReadingPositions.h"

#include "ChatHistoryNotifier.h"
#include "RecentChats.h"

namespace {

const QString record = "reading-positions";

} // namespace

ReadingPositions::ReadingPositions(Session session)
    : SessionPart(std::move(session)) {
    connect(&this->session.get<ChatHistoryNotifier>(), &ChatHistoryNotifier::historyReset, this,
            [this](const QString& conversation) { clear(conversation); });
    scope.start(restore());
}

Task<> ReadingPositions::restore() {
    using Stored = std::map<QString, ReadingPosition>;
    if (const auto recent = RecentChats::of(session)) {
        const auto stored = co_await recent->read<Stored>(record);
        for (const auto& [key, position] : stored.value_or(Stored()))
            if (!keysSetBeforeLoading.contains(key))
                positions.emplace(key, position);
    }
    restored.resolve({});
    if (!keysSetBeforeLoading.isEmpty())
        save();
}

std::optional<ReadingPosition> ReadingPositions::at(const QString& key) const {
    const auto found = positions.find(key);
    return found == positions.end() ? std::nullopt : std::optional(found->second);
}

Task<std::optional<ReadingPosition>> ReadingPositions::find(QString key) const {
    co_await restored;
    co_return at(key);
}

void ReadingPositions::set(const QString& key, const std::optional<ReadingPosition>& position) {
    if (!restored.isResolved())
        keysSetBeforeLoading.insert(key);
    if (at(key) == position)
        return;
    if (position)
        positions.insert_or_assign(key, *position);
    else
        positions.erase(key);
    if (restored.isResolved())
        save();
}

void ReadingPositions::clear(const QString& conversation) {
    set(key(conversation, false), std::nullopt);
    set(key(conversation, true), std::nullopt);
}

void ReadingPositions::save() const {
    if (const auto recent = RecentChats::of(session))
        recent->save(positions, record);
}

void ReadingPositions::end() {
    Q_EMIT ending();
    // The session may end when another account is already signed in.
    if (restored.isResolved())
        RecentChats(session.account.id).save(positions, record);
    SessionPart::end();
}

#include "moc_ReadingPositions.cpp"
