#pragma once

#include "ChatScreenshot.h"
#include "Observed.h"

#include <QStringList>
#include <QVariant>
#include <QtQml/qqmlregistration.h>
#include <functional>

/// The model of `ScreenshotEditor`, for marking up a screenshot before it is attached, or a photo of the
/// draft.
class ScreenshotEditorModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Created by the model that has the picture.")
    Q_PROPERTY(QStringList tools READ tools CONSTANT)
    Q_PROPERTY(QStringList toolIcons READ toolIcons CONSTANT)
    Q_PROPERTY(bool editing MEMBER editing CONSTANT)
    /// The picture with its marks, for `ShownPicture`. Null until it is loaded.
    Q_PROPERTY(QVariant preview READ readPreview NOTIFY previewChanged)

public:
    /// Called with the final picture. If it throws, the editor shows the error and stays open.
    using Save = std::function<Task<>(QImage picture)>;
    /// `editing` is true for a photo that is already in the draft. The editor can be shown while the picture
    /// is loading.
    ScreenshotEditorModel(Task<ChatScreenshot> capture, bool editing, Save save);
    ScreenshotEditorModel(ChatScreenshot capture, bool editing, Save save);
    ~ScreenshotEditorModel() override;

    const bool editing;
    /// The index in `tools`.
    OBSERVED(int, tool)
    /// The text that the next click places on the picture.
    OBSERVED(QString, label)
    DERIVED(bool, canUndo)
    /// The person has drawn or typed something.
    DERIVED(bool, edited)
    /// Also false while a typed text still has to be placed.
    DERIVED(bool, canSave)
    DERIVED(bool, saving)
    DERIVED(QString, error)

    Q_INVOKABLE void undo();
    Q_INVOKABLE void save();

    /// Returns whether the preview already shows the last crop. If not, new marks would end up in the wrong
    /// place.
    bool isCropShown() const;
    /// Begins a mark, or continues it. `canvas` is the size of the item on which it is drawn.
    void drag(const QPointF& from, const QPointF& to, const QSizeF& canvas);
    /// Ends the mark, and keeps it unless it is too small.
    void drop(const QSizeF& canvas);
    void forgetDrag();
    /// The marks that the preview doesn't show yet. The last one may be unfinished.
    std::vector<ScreenshotMark> unseenMarks() const;

Q_SIGNALS:
    void previewChanged();
    void unseenMarksChanged();
    /// The person wants to place a text, but hasn't typed one yet.
    void labelWanted();
    /// The picture is saved.
    void finished();

private:
    static QStringList tools();
    static QStringList toolIcons();
    QVariant readPreview() const { return preview; }
    ScreenshotMark::Tool chosenTool() const { return ScreenshotMark::Tool(tool.value()); }
    void setMarks(std::vector<ScreenshotMark> changed);
    Task<> load(Task<ChatScreenshot> picture);
    Task<> prepare();
    Task<> finish();

    ChatScreenshot capture;
    QProperty<bool> loaded;
    const Save saved;
    std::vector<ScreenshotMark> marks;
    /// How many of the marks the preview shows.
    size_t seen = 0;
    std::optional<ScreenshotMark> current;
    /// The marks up to the last crop, and the preview with these marks. Further marks are drawn on it.
    std::vector<ScreenshotMark> flattenedMarks;
    std::optional<ChatScreenshot> base;
    QImage preview;
    /// The marks up to the last crop that `preview` shows.
    std::vector<ScreenshotMark> shownCrop;
    RunningTask preparing;
    TaskScope scope;
};
