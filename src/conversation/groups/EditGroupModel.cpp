#include "EditGroupModel.h"

#include "FileChooser.h"
#include "Membership.h"
#include "PhotoEncoding.h"
#include "PictureForm.h"
#include "PictureReader.h"
#include "PictureThreads.h"

namespace {

constexpr int maxSide = 1024;
constexpr double quality = 0.9;

struct Photo {
    QByteArray content;
    /// The round preview in the sheet.
    QImage disc;
};

Photo readPhoto(const QString& file, int pixels) {
    const auto picture = PhotoEncoding::thumbnail(PictureReader(file), maxSide);
    return {PhotoEncoding::jpeg(picture, quality),
            shaped(picture, {.size = {pixels, pixels}, .radius = pixels / 2})};
}

} // namespace

EditGroupModel::EditGroupModel() {
    nameLength.setBinding([this] { return GroupEdit::length(name); });
    aboutLength.setBinding([this] { return GroupEdit::length(about); });
    noticeLength.setBinding([this] { return GroupEdit::length(notice); });
    changed.setBinding([this] {
        return original.value() != Texts{name.value().trimmed(), about, notice} || !photo.value().isEmpty();
    });
    ready.setBinding([this] {
        return changed && !name.value().trimmed().isEmpty() && nameLength <= maxNameLength &&
               aboutLength <= maxTextLength && noticeLength <= maxTextLength;
    });
}

void EditGroupModel::begin() {
    url.setBinding([this] { return conversation->chat.value().avatarUrl.value_or(QString()); });
    manages.setBinding([this] {
        const auto& details = conversation->membership.details.value();
        return details && details->managesGroup(conversation->accountID());
    });
    const auto& details = conversation->membership.details.value();
    const auto group = details && details->metadata ? *details->metadata : ChatDetails::Details();
    original = Texts{.name = group.name.value_or(conversation->chat.value().name()),
                     .about = group.description.value_or(QString()),
                     .notice = group.announcementText.value_or(QString())};
    name = original.value().name;
    about = original.value().about;
    notice = original.value().notice;
}

void EditGroupModel::choosePhoto(int pixels) {
    if (!busy)
        scope.start(pick(pixels));
}

Task<> EditGroupModel::pick(int pixels) {
    try {
        const auto chosen =
            co_await chooseFiles({.title = tr("Choose photo…"), .filters = {FileChoice::photos()}});
        if (chosen.isEmpty())
            co_return;
        busy = true;
        const auto file = chosen.front().toLocalFile();
        const auto read = co_await onPictureThread([file, pixels] { return readPhoto(file, pixels); });
        photo = read.content;
        picture = read.disc;
        error = QString();
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
    busy = false;
}

void EditGroupModel::save() {
    if (!ready || busy)
        return;
    // Set immediately, so that a second click has no effect.
    busy = true;
    scope.start(apply());
}

std::vector<EditGroupModel::Step> EditGroupModel::steps() {
    std::vector<Step> steps;
    const auto known = original.value();
    const auto changed = [](const QString& now, const QString& before) {
        return now == before ? std::nullopt : std::optional(now);
    };
    const Texts now{name.value().trimmed(), about, notice};
    if (now.name != known.name || now.about != known.about)
        steps.push_back({{GroupEdit::Details{changed(now.name, known.name), changed(now.about, known.about)}},
                         [this, now] { original = Texts{now.name, now.about, original.value().notice}; }});
    if (!photo.value().isEmpty())
        steps.push_back({{GroupEdit::Photo{photo}}, [this] { photo = QByteArray(); }});
    if (now.notice != known.notice)
        steps.push_back({{GroupEdit::Announcement{now.notice.trimmed()}}, [this, now] {
                             original = Texts{original.value().name, original.value().about, now.notice};
                         }});
    return steps;
}

Task<> EditGroupModel::apply() {
    error = QString();
    const auto wanted = steps();
    std::vector<GroupEdit> edits;
    for (const auto& step : wanted)
        edits.push_back(step.edit);
    const auto edited = co_await conversation->get<ChatChanges>().edit(std::move(edits));
    // Don't send the successful steps again.
    for (size_t step = 0; step < edited.count; ++step)
        wanted[step].done();
    error = edited.error;
    busy = false;
    if (edited.error.isEmpty())
        Q_EMIT saved();
}

#include "moc_EditGroupModel.cpp"
