#pragma once

#include "ChatScreenshot.h"
#include "Observed.h"

#include <QStringList>
#include <QVariant>
#include <QtQml/qqmlregistration.h>
#include <functional>

/// Marks up a capture of the screen before it is attached, or a photo of the draft. `ScreenshotEditor` shows
/// it to the person.
class ScreenshotEditorModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Whoever has the picture makes it.")
    Q_PROPERTY(QStringList tools READ tools CONSTANT)
    Q_PROPERTY(QStringList toolIcons READ toolIcons CONSTANT)
    Q_PROPERTY(bool editing MEMBER editing CONSTANT)
    /// For `ShownPicture`: what the marks have made of the picture so far. Null at first.
    Q_PROPERTY(QVariant preview READ readPreview NOTIFY previewChanged)

public:
    /// Gets the whole picture with its marks. What it throws is shown, and the person can go on.
    using Save = std::function<Task<>(QImage picture)>;
    /// `editing` stands for a photo that the draft has already. The page is there before its picture.
    ScreenshotEditorModel(Task<ChatScreenshot> capture, bool editing, Save save);
    ScreenshotEditorModel(ChatScreenshot capture, bool editing, Save save);
    ~ScreenshotEditorModel() override;

    const bool editing;
    /// The place in `tools`.
    OBSERVED(int, tool)
    /// Typed to be placed with the next click.
    OBSERVED(QString, label)
    DERIVED(bool, canUndo)
    /// The person has drawn or typed something.
    DERIVED(bool, edited)
    DERIVED(bool, canSave)
    DERIVED(bool, saving)
    DERIVED(QString, error)

    Q_INVOKABLE void undo();
    Q_INVOKABLE void save();

    /// The preview is cropped as the marks say. What is drawn on another one would land elsewhere.
    bool isCropShown() const;
    /// The mark that is being drawn, on a canvas of that size. The first call begins it.
    void drag(const QPointF& from, const QPointF& to, const QSizeF& canvas);
    /// Ends it, and keeps it if it is worth it.
    void drop(const QSizeF& canvas);
    void forgetDrag();
    /// What the preview doesn't show yet, the mark that is being drawn last.
    std::vector<ScreenshotMark> unseenMarks() const;

Q_SIGNALS:
    void previewChanged();
    void unseenMarksChanged();
    /// A text is to be placed, but none is typed yet.
    void labelWanted();
    /// The picture is saved.
    void finished();

private:
    static QStringList tools();
    static QStringList toolIcons();
    QVariant readPreview() const { return preview; }
    ScreenshotMark::Tool chosenTool() const { return ScreenshotMark::Tool(tool.value()); }
    /// It is typed, and not placed yet.
    bool isTextWaiting() const;
    void setMarks(std::vector<ScreenshotMark> changed);
    Task<> load(Task<ChatScreenshot> picture);
    Task<> prepare();
    Task<> finish();

    ChatScreenshot capture;
    QProperty<bool> loaded;
    const Save saved;
    std::vector<ScreenshotMark> marks;
    /// How many of them the preview shows.
    size_t seen = 0;
    std::optional<ScreenshotMark> current;
    /// The marks up to the last crop, and the small picture that they have made.
    std::vector<ScreenshotMark> baked;
    std::optional<ChatScreenshot> base;
    QImage preview;
    /// Those of the marks up to the last crop that `preview` was made with.
    std::vector<ScreenshotMark> shownCrop;
    std::vector<QPropertyNotifier> changes;
    RunningTask preparing;
    TaskScope scope;
};
