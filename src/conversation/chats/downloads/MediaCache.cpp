#include "MediaCache.h"

#include "ChatDownloads.h"
#include "ChatTransfer.h"
#include "ConnectionErrors.h"
#include "Dates.h"
#include "DownloadLifetime.h"
#include "DownloadName.h"
#include "IncomingFile.h"
#include "MediaFailure.h"
#include "MediaFiles.h"
#include "MessagePart.h"
#include "NetworkError.h"
#include "PictureReader.h"
#include "PictureThreads.h"
#include "RecentChats.h"
#include "RecentDownloads.h"
#include "ServiceText.h"

#include <QFile>
#include <QFileInfo>
#include <filesystem>
#include <unistd.h>

namespace {

/// The caches of all loaded chats, of any account.
QSet<MediaCache*>& caches() {
    static QSet<MediaCache*> caches;
    return caches;
}

bool isMedia(const MessagePart& part) {
    return part.type == u"image" || part.type == u"image_content" || part.type == u"video" ||
           part.type == u"voice";
}

/// Returns whether the file exists, and marks it as used: the files that haven't been used for longest are
/// deleted first.
bool use(const QString& path) {
    QFile file(path);
    if (!file.open(QFile::ReadWrite | QFile::ExistingOnly))
        return QFile::exists(path);
    file.setFileTime(Clock::date(), QFile::FileModificationTime);
    return true;
}

/// Ensures that the file is complete after a power cut.
void flush(const QString& path) {
    QFile file(path);
    if (!file.open(QFile::ReadWrite | QFile::ExistingOnly) || ::fsync(file.handle()) != 0)
        throw FileFailure(path, errno);
}

[[noreturn]] void refuse(NetworkError::Kind kind) {
    throw NetworkError(kind);
}

Task<> checkPicture(QString file) {
    const auto isPicture = [file] {
        const PictureReader picture(file);
        return !picture.size().isEmpty() && picture.isWhole();
    };
    if (!co_await onPictureThread(isPicture))
        refuse(NetworkError::Kind::invalidResponse);
}

void checkVideo(const HttpResponse& answer) {
    const auto type = answer.headers.find("content-type");
    if (type == answer.headers.end() ||
        !(type->second.startsWith("video/") || type->second.startsWith("application/octet-stream")))
        refuse(NetworkError::Kind::invalidResponse);
}

} // namespace

QString saveName(const MessagePart& part) {
    auto name = part.label();
    if (const auto date = part.sentAt ? dateFromIso(*part.sentAt) : std::nullopt;
        date && part.filename.value_or(QString()).isEmpty())
        name += date->toLocalTime().toString(" yyyy-MM-dd HH.mm.ss");
    return downloadName(
        {.name = name, .mediaType = part.mimeType, .url = part.mediaURL(), .video = part.type == u"video"},
        MediaCache::tr("Attachment"));
}

MediaCache::MediaCache(Conversation& conversation)
    : ChatPart(conversation) {
    caches().insert(this);
    connect(&conversation, &Conversation::historyReset, this, &MediaCache::clear);
}

MediaCache::~MediaCache() {
    caches().remove(this);
}

// Paths

QString MediaCache::place(const MessagePart& part, const QString& extension) const {
    const auto account = RecentChats::of(conversation.session);
    return account ? account->mediaFile(conversation.id(), part.mediaKey(), extension) : QString();
}

QString MediaCache::destination(const MessagePart& part) const {
    const auto extension = part.type == u"voice"   ? QStringLiteral("m4a")
                           : part.type == u"video" ? QFileInfo(saveName(part)).suffix().toLower()
                                                   : QStringLiteral("image");
    return place(part, extension);
}

QString MediaCache::exportPlace(const MessagePart& part) const {
    const auto folder = place(part, "files");
    return folder.isEmpty() ? folder : folder + '/' + saveName(part);
}

std::optional<QUrl> MediaCache::source(const MessagePart& part) const {
    if (part.status == u"deleted" || part.status == u"unavailable" || part.mediaKey().isEmpty())
        return std::nullopt;
    if (const auto address = part.mediaURL())
        return address;
    if (!part.expired())
        return std::nullopt;
    // An expired attachment may have been downloaded before it expired.
    const auto file = part.type == u"file" ? exportPlace(part)
                      : isMedia(part)      ? destination(part)
                                           : QString();
    return QFile::exists(file) ? std::optional(QUrl::fromLocalFile(file)) : std::nullopt;
}

QString MediaCache::savedFile(const MessagePart& part) const {
    const auto found = saves.find(part.mediaKey());
    return found != saves.end() && QFile::exists(found->second) ? found->second : QString();
}

void MediaCache::recordSave(const MessagePart& part, const QString& file) {
    saves[part.mediaKey()] = file;
}

// Downloads

Task<QString> MediaCache::localFile(MessagePart part, ChatTransfer* transfer) {
    const auto from = source(part);
    const auto file = destination(part);
    if (!from || file.isEmpty())
        refuse(NetworkError::Kind::unavailable);
    const auto content = part.type == u"video"   ? Content::video
                         : part.type == u"voice" ? Content::sound
                                                 : Content::picture;
    co_await fetch(*from, file, content, transfer);
    DownloadLifetime::record(file, part);
    co_return file;
}

Task<QString> MediaCache::thumbnail(MessagePart part) {
    const auto from =
        part.thumbnailUrl && !part.expired() ? secureURL(*part.thumbnailUrl) : std::optional<QUrl>();
    const auto file = place(part, part.type == u"video" ? "poster" : "thumb");
    if (!from || file.isEmpty())
        refuse(NetworkError::Kind::unavailable);
    return fetch(*from, file, Content::picture, nullptr);
}

Task<QString> MediaCache::fetch(QUrl source, QString file, Content content, ChatTransfer* transfer) {
    if (use(file))
        co_return file;
    if (source.isLocalFile())
        refuse(NetworkError::Kind::unavailable);
    if (transfer)
        co_return co_await load({source, file, content, transfer->progress()});
    auto& known = downloads[file];
    if (!known)
        known = SharedTask(share({source, file, content, {}}));
    const auto download = known;
    co_return co_await download.value();
}

/// Downloads a file once for all tasks that wait for it. Cancelling these tasks doesn't stop the download.
Task<QString> MediaCache::share(Download download) {
    const auto kind = downloadKindOf(download.file);
    const auto done = qScopeGuard([this, kind, known = revision(kind), file = download.file] {
        // After a stop, another download may already be stored under this name.
        if (revision(kind) == known)
            downloads.erase(file);
    });
    co_return co_await load(std::move(download));
}

Task<QString> MediaCache::load(Download download) {
    const auto account = RecentChats::of(conversation.session);
    if (!account)
        refuse(NetworkError::Kind::unavailable);
    const auto kind = downloadKindOf(download.file);
    const int known = revision(kind);
    const IncomingFile incoming(*account);
    const auto answer = co_await http.send(
        {.url = download.source, .downloadTo = incoming.path, .progress = download.progress});
    requireReachable(answer.status);
    // Other successful responses, such as 206, contain only a part of the file or nothing.
    if (answer.status != 200 || !RecentChats::of(conversation.session))
        refuse(NetworkError::Kind::unavailable);
    if (download.content == Content::picture)
        co_await checkPicture(incoming.path);
    else if (download.content == Content::sound)
        co_await checkSound(incoming.path);
    else if (download.content == Content::video)
        checkVideo(answer);
    // Skip this for thumbnails: they can be downloaded again, and a view is waiting for them.
    if (!DownloadLifetime::isPreview(download.file))
        co_await inBackground([path = incoming.path] { flush(path); });
    checkWanted(kind, known);
    moveIntoPlace(incoming.path, download.file);
    conversation.session.get<RecentDownloads>().scheduleTrim();
    co_return download.file;
}

/// Keeps the existing file, if any.
void MediaCache::moveIntoPlace(const QString& from, const QString& to) const {
    Files::makeFolder(QFileInfo(to).path());
    if (!QFile::exists(to))
        Files::move(from, to);
}

void MediaCache::checkWanted(DownloadKind kind, int known) const {
    if (revision(kind) != known || !RecentChats::of(conversation.session))
        throw Interrupted();
}

/// Downloads a file that may be large. The download is cancelled when the caller is.
Task<> MediaCache::exportAfterOthers(Download download) {
    const SharedTask running(load(std::move(download)));
    exports.push_back(running);
    const auto done = qScopeGuard([&] { std::erase(exports, running); });
    co_await running.value();
}

Task<QString> MediaCache::exportFile(MessagePart part, ChatTransfer* transfer) {
    const auto file = exportPlace(part);
    if (!source(part) || file.isEmpty())
        refuse(NetworkError::Kind::unavailable);
    const int known = revision(DownloadKind::files);
    if (!QFile::exists(file))
        if (const auto shown = co_await shownFile(part, transfer); !shown.isEmpty())
            co_await copy(shown, file, known);
    co_return co_await exportAsItIs(part, transfer);
}

Task<QString> MediaCache::wholeFile(MessagePart part, ChatTransfer* transfer) {
    if (const auto shown = co_await shownFile(part, transfer); !shown.isEmpty())
        co_return shown;
    co_return co_await exportAsItIs(part, transfer);
}

/// Returns an empty path if the attachment isn't shown in the chat, or can't be decoded.
Task<QString> MediaCache::shownFile(MessagePart part, ChatTransfer* transfer) {
    if (!isMedia(part))
        co_return QString();
    try {
        co_return co_await localFile(part, transfer);
    } catch (const MediaFailure&) {
        // Another program may be able to play it.
    } catch (const NetworkError& refusal) {
        if (refusal.kind != NetworkError::Kind::invalidResponse)
            throw;
    }
    co_return QString();
}

Task<QString> MediaCache::exportAsItIs(MessagePart part, ChatTransfer* transfer) {
    const auto from = source(part);
    const auto file = exportPlace(part);
    if (!from || file.isEmpty())
        refuse(NetworkError::Kind::unavailable);
    if (!use(file)) {
        if (from->isLocalFile())
            refuse(NetworkError::Kind::unavailable);
        if (transfer)
            co_await load({*from, file, Content::any, transfer->progress()});
        else
            co_await exportAfterOthers({*from, file, Content::any, {}});
    }
    DownloadLifetime::record(file, part);
    co_return file;
}

void MediaCache::keepSent(const MessagePart& part, const QString& file) const {
    const auto place = isMedia(part) ? destination(part) : exportPlace(part);
    if (place.isEmpty())
        return;
    try {
        Files::makeFolder(QFileInfo(place).path());
        std::filesystem::create_hard_link(file.toStdString(), place.toStdString());
    } catch (const std::exception&) {
        // The file will be downloaded when it is needed.
    }
}

Task<> MediaCache::copy(QString from, QString to, int known) {
    checkWanted(DownloadKind::files, known);
    const auto account = RecentChats::of(conversation.session);
    const IncomingFile incoming(*account);
    const auto isWanted = std::make_shared<std::atomic<bool>>(true);
    const auto end = qScopeGuard([isWanted] { *isWanted = false; });
    co_await inBackground([from, path = incoming.path, isWanted] {
        if (Files::copy(from, path, [&] { return isWanted->load(); }))
            flush(path);
    });
    checkWanted(DownloadKind::files, known);
    moveIntoPlace(incoming.path, to);
    conversation.session.get<RecentDownloads>().scheduleTrim();
}

// Stopping downloads

void MediaCache::stopDownloads(const RecentChats& account, const std::optional<QSet<QString>>& folders,
                               std::optional<DownloadKind> kind) {
    const auto all = caches();
    for (auto* const cache : all)
        if (RecentChats::of(cache->conversation.session).get() == &account &&
            (!folders || folders->contains(Files::hashedName(cache->conversation.id()))))
            cache->stop(kind);
}

void MediaCache::stop(std::optional<DownloadKind> kind) {
    for (const auto each : downloadKinds) {
        if (kind && each != *kind)
            continue;
        ++revisions[size_t(each)];
        Q_EMIT stopped(each);
    }
    conversation.get<ChatDownloads>().cancelAll(kind);
    if (!kind || *kind == DownloadKind::files)
        for (const auto& running : exports)
            running.cancel();
    std::erase_if(downloads, [&](const auto& entry) {
        if (kind && downloadKindOf(entry.first) != *kind)
            return false;
        entry.second.cancel();
        return true;
    });
}

void MediaCache::end() {
    stop({});
    ChatPart::end();
}

void MediaCache::clear() {
    stop({});
    saves.clear();
    Q_EMIT cleared();
}

#include "moc_MediaCache.cpp"
