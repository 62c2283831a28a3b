#include "PrivateContactEditor.h"

#include "APIRequest.h"
#include "PhotoEncoding.h"
#include "PictureReader.h"
#include "PictureThreads.h"

#include <QScopeGuard>
#include <QStandardPaths>
#include <algorithm>

namespace {

struct Uploaded {
    QUuid mediaId;
};
BOOST_DESCRIBE_STRUCT(Uploaded, (), (mediaId))

constexpr int maxSide = 2048;

template <class Change>
void edit(ObservedValue<PrivateContactDetails>& draft, Change change) {
    auto next = draft.value();
    change(next);
    draft = std::move(next);
}

} // namespace

PrivateContactEditor::PrivateContactEditor(Session session, const QString& contact)
    : session(std::move(session))
    , path("/users/" + pathSegment(contact) + "/private-contact-details") {
    loaded.setBinding([this] { return original.value().has_value(); });
    nickname.setBinding([this] { return draft.value().nickname.value_or(QString()); });
    phoneNumbers.setBinding([this] { return draft.value().phoneNumbers; });
    tags.setBinding([this] { return draft.value().tags; });
    notes.setBinding([this] { return draft.value().notes.value_or(QString()); });
    message.setBinding([this] { return draft.value().validation().value_or(error.value()); });
    edited.setBinding([this] {
        return original.value() && (!additions.value().empty() || !unconfirmed.value().isEmpty() ||
                                    draft.value().cleaned() != *original.value());
    });
    canSave.setBinding([this] { return edited && !busy && !draft.value().validation(); });
    listPhotos();
}

void PrivateContactEditor::listPhotos() {
    std::vector<ContactPhotoRow> rows;
    photoChange.observe([&] {
        for (const auto& id : draft.value().photoMediaIds)
            rows.push_back({id.toString(QUuid::WithoutBraces)});
        for (const auto& addition : additions.value())
            rows.push_back({addition.id.toString(QUuid::WithoutBraces)});
    });
    photos.set(std::move(rows));
}

Task<> PrivateContactEditor::load() {
    if (busy || original.value())
        co_return;
    busy = true;
    const auto finished = qScopeGuard([this] { busy = false; });
    error = QString();
    try {
        const auto known = co_await session.read<PrivateContactDetails>(APIRequest(path, HTTPMethod::get));
        original = known;
        draft = known;
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
}

Task<bool> PrivateContactEditor::save() {
    if (!canSave)
        co_return false;
    busy = true;
    const auto finished = qScopeGuard([this] { busy = false; });
    error = QString();
    try {
        co_await send();
        co_return true;
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
    co_return false;
}

Task<> PrivateContactEditor::send() {
    while (!additions.value().empty()) {
        const auto photo = co_await session.read<Uploaded>(upload(additions.value().front().jpeg));
        Qt::beginPropertyUpdateGroup();
        edit(draft, [&](auto& draft) { draft.photoMediaIds.push_back(photo.mediaId); });
        auto rest = additions.value();
        rest.erase(rest.begin());
        additions = std::move(rest);
        Qt::endPropertyUpdateGroup();
    }
    const auto changes = draft.value().changes(*original.value(), unconfirmed);
    const auto keys = changes.keys();
    unconfirmed = QSet(keys.begin(), keys.end());
    const auto confirmed =
        co_await session.read<PrivateContactDetails>(APIRequest(path, HTTPMethod::patch).json(changes));
    original = confirmed;
    draft = confirmed;
    savedNickname = changes.contains("nickname");
    unconfirmed = QSet<QString>();
}

Endpoint PrivateContactEditor::upload(const QByteArray& jpeg) {
    return APIRequest("/media/image", HTTPMethod::post, Parameters{{"is_public", "false"}})
        .multipart("photo.jpg", "image/jpeg", jpeg);
}

int PrivateContactEditor::space() const {
    return maxPhotos - int(draft.value().photoMediaIds.size() + additions.value().size());
}

Task<> PrivateContactEditor::add(QList<QUrl> files) {
    if (files.size() > space()) {
        error = tr("Choose up to 20 photos.");
        co_return;
    }
    busy = true;
    const auto finished = qScopeGuard([this] { busy = false; });
    error = QString();
    try {
        for (const auto& file : files) {
            const auto jpeg = co_await onPictureThread([file = file.toLocalFile()] {
                return PhotoEncoding::jpeg(PictureReader(file), maxSide, 0.9);
            });
            auto all = additions.value();
            all.push_back({.id = QUuid::createUuid(), .jpeg = jpeg});
            additions = std::move(all);
        }
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
}

Task<QByteArray> PrivateContactEditor::photo(QUuid id) const {
    const auto& added = additions.value();
    const auto found = std::ranges::find(added, id, &Addition::id);
    if (found != added.end())
        co_return found->jpeg;
    co_return co_await session.read<QByteArray>(
        APIRequest("/media/" + id.toString(QUuid::WithoutBraces), HTTPMethod::get));
}

void PrivateContactEditor::startLoading() {
    scope.start(load());
}

void PrivateContactEditor::startSaving() {
    scope.start([this]() -> Task<> {
        if (co_await save())
            Q_EMIT saved(savedNickname);
    });
}

void PrivateContactEditor::choosePhotos() {
    scope.start(choose({.kind = FileChoice::Kind::files,
                        .title = tr("Choose from Photos"),
                        .folder = QStandardPaths::writableLocation(QStandardPaths::PicturesLocation),
                        .filters = {FileChoice::photos()}}));
}

void PrivateContactEditor::chooseFiles() {
    scope.start(choose(
        {.kind = FileChoice::Kind::files, .title = tr("Choose File"), .filters = {FileChoice::photos()}}));
}

Task<> PrivateContactEditor::choose(FileChoice choice) {
    QList<QUrl> files;
    try {
        files = co_await ::chooseFiles(std::move(choice));
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
    if (!files.isEmpty())
        co_await add(files);
}

void PrivateContactEditor::removePhoto(const QString& id) {
    const QUuid photo(id);
    edit(draft, [&](auto& draft) { std::erase(draft.photoMediaIds, photo); });
    auto rest = additions.value();
    std::erase_if(rest, [&](const Addition& addition) { return addition.id == photo; });
    additions = std::move(rest);
}

void PrivateContactEditor::writeNickname(const QString& text) {
    edit(draft, [&](auto& draft) { draft.nickname = text; });
}

void PrivateContactEditor::writePhoneNumbers(const QStringList& numbers) {
    edit(draft, [&](auto& draft) { draft.phoneNumbers = numbers; });
}

void PrivateContactEditor::writeTags(const QStringList& tags) {
    edit(draft, [&](auto& draft) { draft.tags = tags; });
}

void PrivateContactEditor::writeNotes(const QString& text) {
    edit(draft, [&](auto& draft) { draft.notes = text; });
}

#include "moc_PrivateContactEditor.cpp"
