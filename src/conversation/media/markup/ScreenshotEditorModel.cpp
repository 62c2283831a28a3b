#include "ScreenshotEditorModel.h"

#include "Failure.h"
#include "PictureThreads.h"

#include <algorithm>

using Tool = ScreenshotMark::Tool;

namespace {

Task<ChatScreenshot> alreadyLoaded(ChatScreenshot picture) {
    co_return picture;
}

auto endOfLastCrop(const std::vector<ScreenshotMark>& marks) {
    return std::ranges::find(marks.rbegin(), marks.rend(), Tool::crop, &ScreenshotMark::tool).base();
}

} // namespace

ScreenshotEditorModel::ScreenshotEditorModel(ChatScreenshot capture, bool editing, Save save)
    : ScreenshotEditorModel(alreadyLoaded(std::move(capture)), editing, std::move(save)) {}

ScreenshotEditorModel::ScreenshotEditorModel(Task<ChatScreenshot> capture, bool editing, Save save)
    : editing(editing)
    , tool(int(Tool::pen))
    , saved(std::move(save)) {
    edited.setBinding([this] { return canUndo || !label.value().trimmed().isEmpty(); });
    canSave.setBinding([this] {
        const bool isPlaced = chosenTool() != Tool::text || label.value().isEmpty();
        return isPlaced && (canUndo || !this->editing) && !saving && loaded;
    });
    tool.onChange(this, &ScreenshotEditorModel::forgetDrag);
    preparing = scope.start(load(std::move(capture)));
}

ScreenshotEditorModel::~ScreenshotEditorModel() = default;

QStringList ScreenshotEditorModel::tools() {
    return {tr("Crop"), tr("Blur"), tr("Text"), tr("Pen"), tr("Rectangle"), tr("Arrow")};
}

QStringList ScreenshotEditorModel::toolIcons() {
    return {"crop", "checkerboard.rectangle", "textformat", "pencil", "rectangle", "arrow.up.right"};
}

void ScreenshotEditorModel::setMarks(std::vector<ScreenshotMark> changed) {
    marks = std::move(changed);
    canUndo = !marks.empty();
    error = QString();
    preparing.reset();
    preparing = scope.start(prepare());
}

std::vector<ScreenshotMark> ScreenshotEditorModel::unseenMarks() const {
    std::vector<ScreenshotMark> unseen(marks.begin() + std::ptrdiff_t(std::min(seen, marks.size())),
                                       marks.end());
    if (current)
        unseen.push_back(*current);
    return unseen;
}

void ScreenshotEditorModel::undo() {
    if (marks.empty() || saving)
        return;
    setMarks({marks.begin(), marks.end() - 1});
}

bool ScreenshotEditorModel::isCropShown() const {
    return std::ranges::equal(std::ranges::subrange(marks.cbegin(), endOfLastCrop(marks)), shownCrop);
}

void ScreenshotEditorModel::drag(const QPointF& from, const QPointF& to, const QSizeF& canvas) {
    const auto part = [&](const QPointF& point) {
        return QPointF(std::clamp(point.x() / canvas.width(), 0.0, 1.0),
                       std::clamp(point.y() / canvas.height(), 0.0, 1.0));
    };
    if (!current)
        current = {.tool = chosenTool(),
                   .points = {part(from)},
                   .text = chosenTool() == Tool::text ? label.value() : QString()};
    current->points.push_back(part(to));
    Q_EMIT unseenMarksChanged();
}

void ScreenshotEditorModel::drop(const QSizeF& canvas) {
    if (!current)
        return;
    const auto mark = *current;
    forgetDrag();
    if (mark.tool == Tool::text && label.value().trimmed().isEmpty()) {
        Q_EMIT labelWanted();
        return;
    }
    if (mark.tool == Tool::text)
        label = QString();
    if (mark.tool == Tool::crop || mark.tool == Tool::blur) {
        const auto place = mark.rect(canvas.toSize());
        if (std::min(place.width(), place.height()) <= 3)
            return;
    }
    auto changed = marks;
    changed.push_back(mark);
    setMarks(std::move(changed));
}

void ScreenshotEditorModel::forgetDrag() {
    current.reset();
    Q_EMIT unseenMarksChanged();
}

Task<> ScreenshotEditorModel::load(Task<ChatScreenshot> picture) {
    try {
        capture = co_await std::move(picture);
        loaded = true;
    } catch (const std::exception& failure) {
        error = describe(failure);
        co_return;
    }
    co_await prepare();
}

Task<> ScreenshotEditorModel::prepare() {
    const std::vector<ScreenshotMark> first(marks.cbegin(), endOfLastCrop(marks));
    const std::vector<ScreenshotMark> rest(endOfLastCrop(marks), marks.cend());
    try {
        if (!base || flattenedMarks != first) {
            const ChatScreenshot whole{.image = co_await applying(first, capture)};
            base = co_await onPictureThread([whole] { return whole.preview(); });
            flattenedMarks = first;
        }
        preview = co_await applying(rest, *base);
        shownCrop = first;
        seen = marks.size();
        Q_EMIT previewChanged();
        Q_EMIT unseenMarksChanged();
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
}

void ScreenshotEditorModel::save() {
    if (!canSave)
        return;
    saving = true;
    error = QString();
    scope.start(finish());
}

Task<> ScreenshotEditorModel::finish() {
    try {
        co_await saved(co_await applying(marks, capture));
        Q_EMIT finished();
    } catch (const std::exception& failure) {
        error = describe(failure);
        saving = false;
    }
}

#include "moc_ScreenshotEditorModel.cpp"
