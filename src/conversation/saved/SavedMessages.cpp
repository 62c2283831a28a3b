#include "SavedMessages.h"

#include "ChatDeliveryQueue.h"
#include "ChatHistory.h"
#include "ChatStore.h"
#include "FileKind.h"
#include "FolderCopy.h"
#include "Inbox.h"
#include "InboxLookup.h"
#include "LocalData.h"
#include "MediaCache.h"
#include "Membership.h"
#include "MessageActions.h"
#include "MessageRules.h"
#include "NetworkError.h"
#include "Outbox.h"
#include "RecentForwards.h"
#include "Worker.h"

#include <QFileInfo>
#include <QMimeDatabase>
#include <QScopeGuard>
#include <algorithm>
#include <ranges>

namespace {

/// The usual suffix of attachments that may have no file name, or empty for files.
QString usualEnding(const MessagePart& part) {
    static const QMap<QString, QString> endings{
        {"image", "jpg"}, {"image_content", "jpg"}, {"video", "mp4"}, {"voice", "m4a"}};
    return endings.value(part.type.value_or(QString()));
}

/// Adds a suffix if the name of an attachment has none, because files without one can't be opened.
QString savedFilename(const MessagePart& part) {
    const auto name = saveName(part);
    const auto usual = usualEnding(part);
    const QMimeDatabase types;
    if (usual.isEmpty() ||
        (!QFileInfo(name).suffix().isEmpty() &&
         !types.mimeTypeForFile("a." + QFileInfo(name).suffix(), QMimeDatabase::MatchExtension).isDefault()))
        return name;
    const auto type = types.mimeTypeForName(part.mimeType.value_or(QString()));
    const bool named = type.isValid() && FileKind::mayName(type.name()) && !type.preferredSuffix().isEmpty();
    return name + '.' + (named ? type.preferredSuffix() : usual);
}

void removeQuietly(const QString& folder) {
    try {
        Files::remove(folder);
    } catch (const FileFailure&) {
        // Remaining files are deleted together with the account.
    }
}

void checkAvailable(const ChatMessage& message, Conversation& conversation) {
    const auto held = conversation.history.original(message.messageId);
    if (conversation.accessDenied || conversation.id() != message.conversationId || !held ||
        !canSaveLocally(**held))
        throw NetworkError(NetworkError::Kind::unavailable);
}

/// A saved message, with its available files.
struct Original {
    struct File {
        QUrl place;
        std::optional<double> seconds;
    };

    SavedMessage save;
    std::vector<File> files;
};

/// New messages, and copies of the files for them. The copies are deleted unless `files` is cleared.
struct Copies {
    ~Copies() {
        for (const auto& file : files)
            file.discardOwnedFile();
    }

    std::vector<Outgoing> sends;
    std::vector<Attachment> files;
};

std::shared_ptr<Copies> copiesOf(const std::vector<Original>& originals) {
    const auto copies = std::make_shared<Copies>();
    for (const auto& [save, files] : originals) {
        Draft draft{.text = save.text};
        for (const auto& file : files) {
            draft.files.push_back(Attachment::copy(file.place, {.duration = file.seconds}));
            copies->files.push_back(draft.files.back());
        }
        std::ranges::move(Outgoing::split(std::move(draft), save.forwardingParts()),
                          std::back_inserter(copies->sends));
    }
    return copies;
}

const LocalData ownSaves([](const QString& account) { Files::remove(SavedMessages::directory(account)); },
                         QT_TRANSLATE_NOOP("Vyn", "Couldn’t remove saved messages from this computer."));

auto itemOf(auto& items, const QUuid& id) {
    return std::ranges::find(items, id, &SavedMessage::id);
}

} // namespace

SavedMessages::SavedMessages(Session session)
    : SessionPart(std::move(session))
    , folder(directory(this->session.account.id)) {
    try {
        if (const auto content = Files::read(folder + "/messages.json"))
            items = decodeJson<Items>(*content);
    } catch (const Failure&) {
        unavailable = true;
        error = tr("Couldn’t open saved messages.");
    }
}

QString SavedMessages::directory(const QString& account, const QString& root) {
    return root + '/' + bundleIdentifier + "/Saves/" + Files::hashedName(account);
}

QString SavedMessages::folderOf(const QUuid& save) const {
    return folder + '/' + save.toString(QUuid::WithoutBraces).toUpper();
}

QString SavedMessages::folderOf(const QUuid& save, int file) const {
    return folderOf(save) + '/' + QString::number(file);
}

bool SavedMessages::contains(const ChatMessage& message) const {
    return std::ranges::any_of(items.value(), [&](const SavedMessage& save) {
        return save.message == message.messageId && save.room == message.conversationId;
    });
}

Task<> SavedMessages::persist(std::function<void(Items&)> change) {
    const auto lock = co_await writing.lock();
    if (!session.token() || unavailable)
        throw NetworkError(NetworkError::Kind::unavailable);
    auto next = items.value();
    change(next);
    co_await inBackground([folder = folder, list = encodeJson(next)] {
        Files::makeFolder(folder);
        Files::write(folder + "/messages.json", list);
    });
    items = std::move(next);
}

// Saving

SharedPromise<bool> SavedMessages::save(std::vector<ChatMessage> messages,
                                        std::shared_ptr<Conversation> conversation) {
    const SharedPromise<bool> done;
    if (busy || unavailable || conversation->accessDenied || !session.token() ||
        conversation->accountID() != session.account.id || !std::ranges::all_of(messages, canSaveLocally)) {
        done.resolve(false);
        return done;
    }
    busy = true;
    scope.start(saveAll(std::move(messages), std::move(conversation), done));
    return done;
}

Task<> SavedMessages::saveAll(std::vector<ChatMessage> messages, std::shared_ptr<Conversation> conversation,
                              SharedPromise<bool> done) {
    const auto end = qScopeGuard([this, done] {
        busy = false;
        done.resolve(false);
    });
    bool complete = true;
    try {
        for (const auto& message : messages)
            if (!contains(message))
                co_await saveOne(message, conversation);
    } catch (const std::exception& failure) {
        conversation->get<MessageActions>().error =
            tr("Couldn’t save this message. %1").arg(describe(failure));
        complete = false;
    }
    done.resolve(complete);
}

Task<> SavedMessages::saveOne(ChatMessage message, std::shared_ptr<Conversation> conversation) {
    auto save = SavedMessage::of(message, conversation->chat.value().name());
    auto unwanted = qScopeGuard([own = folderOf(save.id)] { removeQuietly(own); });
    checkAvailable(message, *conversation);
    for (const auto& part : message.content.attachments())
        save.files.push_back(
            co_await copy(part, folderOf(save.id, int(save.files.size())), conversation->get<MediaCache>()));
    // The message may have been recalled while its files were being downloaded.
    checkAvailable(message, *conversation);

    // From now on, the stored list may contain the files, so don't delete them.
    unwanted.dismiss();
    try {
        co_await persist([save](Items& items) { items.insert(items.begin(), save); });
    } catch (const std::exception&) {
        removeQuietly(folderOf(save.id));
        throw;
    }
}

Task<SavedMessage::File> SavedMessages::copy(MessagePart part, QString target, MediaCache& media) const {
    SavedMessage::File missing{.name = part.label(), .missing = true};
    if (!part.type || !media.source(part))
        co_return missing;
    // Remove what an interrupted download has left.
    removeQuietly(target);
    Files::makeFolder(target);
    try {
        const auto copy = co_await copyToFolder(co_await media.wholeFile(part), target, savedFilename(part));
        co_return SavedMessage::File{.name = QFileInfo(copy).fileName(), .seconds = part.seconds()};
    } catch (const std::exception&) {
        if (!session.token())
            throw;
    }
    missing.retryKey = Files::hashedName(part.mediaKey());
    co_return missing;
}

// Downloading missing files

void SavedMessages::retry(const QUuid& save, int file) {
    const auto item = itemOf(items.value(), save);
    if (busy || !session.token() || item == items.value().end() || file < 0 ||
        size_t(file) >= item->files.size() || !item->files[size_t(file)].retryKey)
        return;
    busy = true;
    error = QString();
    scope.start(fetchAgain(*item, file));
}

Task<> SavedMessages::fetchAgain(SavedMessage save, int file) {
    const auto end = qScopeGuard([this] { busy = false; });
    const auto place = folderOf(save.id, file);
    try {
        const auto fetched = co_await fetch(save, file);
        bool isKept = false;
        co_await persist([&](Items& items) {
            const auto item = itemOf(items, save.id);
            isKept = item != items.end();
            if (isKept)
                item->files[size_t(file)] = fetched;
        });
        if (!isKept || fetched.missing)
            removeQuietly(place);
        if (isKept && fetched.retryKey)
            error = tr("Couldn’t download this attachment. Try again.");
    } catch (const std::exception& failure) {
        removeQuietly(place);
        error = describe(failure);
    }
}

Task<SavedMessage::File> SavedMessages::fetch(SavedMessage save, int file) const {
    const NetworkError unavailable(NetworkError::Kind::unavailable);
    const auto message = co_await session.read<ChatMessage>({"/messages/" + pathSegment(save.message)});
    const auto attachments = message.content.attachments();
    if (message.conversationId != save.room || message.messageId != save.message ||
        !canSaveLocally(message) || attachments.size() <= size_t(file) ||
        Files::hashedName(attachments[size_t(file)].mediaKey()) != save.files[size_t(file)].retryKey)
        throw unavailable;

    auto& store = session.get<ChatStore>();
    auto conversation = store.retainedConversation(save.room);
    if (!conversation) {
        const auto rows = co_await lookupInboxRows(session, {save.room});
        if (rows.empty())
            throw unavailable;
        conversation = store.conversation(rows.front());
    }
    co_return co_await copy(attachments[size_t(file)], folderOf(save.id, file),
                            conversation->get<MediaCache>());
}

// Deleting and forwarding

void SavedMessages::remove(const QSet<QUuid>& saves) {
    if (!unavailable)
        scope.start(removeAll(saves));
}

Task<> SavedMessages::removeAll(QSet<QUuid> saves) {
    QStringList folders;
    for (const auto& save : items.value())
        if (saves.contains(save.id) && !save.files.empty())
            folders.append(folderOf(save.id));
    QString problem;
    try {
        co_await persist([&](Items& items) {
            std::erase_if(items, [&](const SavedMessage& save) { return saves.contains(save.id); });
        });
        problem = co_await inBackground([folders] {
            QString problem;
            for (const auto& folder : folders) {
                try {
                    Files::remove(folder);
                } catch (const FileFailure& failure) {
                    problem = describe(failure);
                }
            }
            return problem;
        });
    } catch (const std::exception& failure) {
        problem = describe(failure);
    }
    error = problem.isEmpty() ? QString() : tr("Couldn’t delete the saved copy. %1").arg(problem);
}

std::optional<QUrl> SavedMessages::url(const SavedMessage& save, int file) const {
    if (!session.token() || file < 0 || size_t(file) >= save.files.size() || save.files[size_t(file)].missing)
        return std::nullopt;
    // Check the name, because other programs could have changed the stored list.
    const auto& name = save.files[size_t(file)].name;
    if (name.isEmpty() || name == u"." || name == u".." || name.contains('/') || name.contains(QChar::Null))
        return std::nullopt;
    return QUrl::fromLocalFile(folderOf(save.id, file) + '/' + name);
}

Task<std::vector<Outgoing>> SavedMessages::outgoing(std::vector<SavedMessage> saves) const {
    if (!session.token())
        throw NetworkError(NetworkError::Kind::unauthorized);
    std::vector<Original> originals;
    for (const auto& save : saves | std::views::reverse) {
        if (!save.canForward())
            throw NetworkError(NetworkError::Kind::unavailable);
        originals.push_back({.save = save});
        for (size_t file = 0; file < save.files.size(); ++file) {
            if (save.files[file].missing)
                continue;
            const auto place = url(save, int(file));
            if (!place)
                throw NetworkError(NetworkError::Kind::unavailable);
            originals.back().files.push_back({*place, save.files[file].seconds});
        }
    }
    const auto copies = co_await inBackground([originals] { return copiesOf(originals); });
    copies->files.clear();
    co_return copies->sends;
}

SharedPromise<std::monostate> SavedMessages::forward(std::vector<SavedMessage> saves,
                                                     std::shared_ptr<Conversation> conversation) {
    const SharedPromise<std::monostate> done;
    scope.start([this, saves = std::move(saves), conversation = std::move(conversation), done]() -> Task<> {
        try {
            co_await send(saves, conversation);
            done.resolve({});
        } catch (const std::exception&) {
            done.fail(std::current_exception());
        }
    });
    return done;
}

Task<> SavedMessages::send(std::vector<SavedMessage> saves,
                           std::shared_ptr<Conversation> conversation) const {
    if (conversation->membership.postingRestriction())
        throw NetworkError(NetworkError::Kind::unavailable);
    conversation->outbox.add(co_await outgoing(std::move(saves)));
    session.get<ChatDeliveryQueue>().deliver(conversation);
    session.get<RecentForwards>().remember({conversation->id()});
}

#include "moc_SavedMessages.cpp"
