#pragma once

#include "MentionCandidates.h"
#include "Observed.h"

#include <QQuickTextDocument>

/// Keeps a chat's draft and the field that it is written in the same, and decides what keys do there.
class ComposerInput : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    OBSERVED(MentionCandidates*, candidates)
    /// Return sends; otherwise it begins a new line, and Ctrl Return sends.
    OBSERVED(bool, sendsOnReturn)

    // Of the field
    OBSERVED(QQuickTextDocument*, document)
    OBSERVED(int, selectionStart)
    OBSERVED(int, selectionEnd)
    /// An input method is at work on letters that are no text yet.
    OBSERVED(bool, composing)
    /// The text for screen readers, which know no custom faces. Empty when it has none.
    DERIVED(QString, spoken)

public:
    ComposerInput();

    /// True when the field shall not act on the key.
    Q_INVOKABLE bool press(int key, int modifiers);
    /// Puts something in the place of the selection, as a step of its own for undo.
    Q_INVOKABLE void insert(const QString& text);
    /// The clipboard holds files or a picture.
    Q_INVOKABLE bool canPaste() const;
    /// Takes them. False when it holds a text, or nothing of use.
    Q_INVOKABLE bool paste();

Q_SIGNALS:
    void submitted();
    /// The field shall select this part of its text.
    void selected(int start, int end);

private:
    void follow();
    void showDraft();
    void takeText();
    void takeSelection();
    void showFaces();
    /// All of it, in the place of what is different there.
    void write(const QString& text);
    /// A step of its own for undo.
    void replace(qsizetype start, qsizetype end, const QString& text);
    /// As the field has it, with a character for each custom face.
    QString shownText() const;
    QString text() const;
    TextRange selection() const;

    ObservedValue<ChatMentionDraft> draft;
    /// Whose draft the field has.
    const Conversation* shownRoom = nullptr;
    /// One of the two is being changed to be like the other.
    bool updating = false;
    QMetaObject::Connection edits;
    std::vector<QPropertyNotifier> changes;
};
