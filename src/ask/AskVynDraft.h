#pragma once

#include "AskInput.h"
#include "AskReplyLinks.h"
#include "AskVynTarget.h"
#include "Attachment.h"
#include "AttachmentPicker.h"
#include "ChatStore.h"
#include "RowModel.h"

class HistoryPassage;

/// A question to the account's main agent while it is being written, with its attachments. They are copies,
/// which are deleted unless the question is sent.
class AskVynDraft : public AttachmentPicker, public std::enable_shared_from_this<AskVynDraft> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("QuickAsk makes it.")

public:
    struct File {
        QUuid file;
        QString name;
        QString path;
        /// Whether it is shown as a picture.
        bool image;
        /// The size of that picture in the panel.
        QSizeF size;
        bool operator==(const File&) const = default;
        BOOST_DESCRIBE_CLASS(File, (), (file, name, path, image, size), (), ())
    };
    using Files = RowModel<File, &File::file>;

    Q_PROPERTY(ChatStore* store READ readStore CONSTANT)
    /// A prompt that asks the agent to draft a reply. The answer can then be used in the original chat.
    Q_PROPERTY(QString replyPrompt READ replyPrompt CONSTANT)
    /// The name of the agent; empty until it is loaded.
    DERIVED(QString, name)
    DERIVED(QString, avatar)
    OBSERVED(QString, question)
    /// The quoted text. It is sent below the question.
    DERIVED(QString, quote)
    /// The quoted text without the `>` before each line.
    DERIVED(QString, quotedText)
    ROWS(Files, files)
    /// Whether something is being loaded, added or sent.
    DERIVED(bool, busy)
    /// Whether the agent, the messages and the files have been loaded.
    DERIVED(bool, ready)
    DERIVED(QString, error)
    /// Whether there is something to summarize, to translate or to answer.
    DERIVED(bool, hasPromptContext)
    DERIVED(bool, canSend)
    DERIVED(bool, canRemoveSelection)

    AskVynDraft(Session session, AskInput input);
    ~AskVynDraft() override;

    static QString replyPrompt();

    /// Loads the agent, and the messages and files that the question is about. Call this again after an
    /// error.
    Q_INVOKABLE void prepare();
    Q_INVOKABLE void choose(const QString& prompt);
    Q_INVOKABLE void removeSelection();
    Q_INVOKABLE void addFiles(const QList<QUrl>& files);
    /// `files` contains values of the type `LibraryFile`.
    Q_INVOKABLE void addFromLibrary(const QVariantList& files);
    Q_INVOKABLE void remove(const QUuid& file);
    Q_INVOKABLE void send();
    /// Discards the question and its files.
    void cancel();

Q_SIGNALS:
    /// `isSeen` is true if the agent's chat is shown. That doesn't happen if the person has typed or clicked
    /// since sending.
    void sent(bool isSeen);

private:
    using Load = std::function<Task<Attachment>()>;

    ChatStore* readStore() const;
    void check() const;
    /// Runs a step, and sets `error` if it fails. Does nothing while another step is running.
    Task<> work(std::function<Task<>()> step);
    Task<> begin();
    void address(const AskVynTarget& target);
    /// Adds all of these files, or none if one of them fails.
    Task<> stage(std::vector<Load> loads);
    Receiver receiver() override;
    Task<> attachPicture(QImage picture);
    Task<> verifyMessages();
    Task<> deliver();
    QString quoted() const;
    std::optional<AskReplyOrigin> originFor(const QString& request, const Chat& vyn) const;
    void setStaged(std::vector<Attachment> list);

    const Session session;
    AskInput input;
    /// Parts of the older history that may contain the messages. They are kept in memory for as long as the
    /// draft exists.
    std::vector<std::shared_ptr<HistoryPassage>> passages;
    std::optional<AskVynTarget> recipient;
    std::vector<Attachment> staged;
    std::map<QUuid, QSize> pictureSizes;
    /// Whether the answer is meant for the chat that contains the messages.
    bool draftingReply = false;
    bool closed = false;
    TaskScope scope;
};
