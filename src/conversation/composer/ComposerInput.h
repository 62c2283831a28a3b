#pragma once

#include "MentionCandidates.h"
#include "Observed.h"

#include <QQuickTextDocument>

/// Keeps the draft of a chat and its text field in sync, and handles keys in the field.
class ComposerInput : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    OBSERVED(MentionCandidates*, candidates)
    /// Return sends the message. Otherwise, Return begins a new line, and Ctrl+Return sends.
    OBSERVED(bool, sendsOnReturn)

    // Properties of the text field
    OBSERVED(QQuickTextDocument*, document)
    OBSERVED(int, selectionStart)
    OBSERVED(int, selectionEnd)
    /// An input method is composing letters that aren't part of the text yet.
    OBSERVED(bool, composing)
    /// The text for screen readers, which can't read custom emoji. Empty if there are none.
    DERIVED(QString, spoken)

public:
    ComposerInput();

    /// Returns true if the field must ignore the key.
    Q_INVOKABLE bool press(int key, int modifiers);
    /// Replaces the selection as a separate undo step.
    Q_INVOKABLE void insert(const QString& text);
    /// Returns whether the clipboard contains files or a picture.
    Q_INVOKABLE bool canPaste() const;
    /// Attaches the files or the picture. Returns false if the clipboard contains a text, or nothing that can
    /// be attached.
    Q_INVOKABLE bool paste();

Q_SIGNALS:
    void submitted();
    /// Emitted to select this part of the field's text.
    void selected(int start, int end);

private:
    void follow();
    void showDraft();
    void takeText();
    void takeSelection();
    void showFaces();
    /// Sets the whole text of the field, but only replaces the part that differs.
    void write(const QString& text);
    /// Replaces a part of the text as a separate undo step.
    void replace(qsizetype start, qsizetype end, const QString& text);
    /// The text as it is in the field, with a single character for each custom emoji.
    QString shownText() const;
    QString text() const;
    TextRange selection() const;

    ObservedValue<ChatMentionDraft> draft;
    /// The chat whose draft is in the field.
    const Conversation* shownConversation = nullptr;
    /// The field is being updated from the draft, or the reverse.
    bool updating = false;
    QMetaObject::Connection edits;
};
