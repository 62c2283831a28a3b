#pragma once

#include "AskInput.h"
#include "AskReplyLinks.h"
#include "AskVynTarget.h"
#include "Attachment.h"
#include "AttachmentPicker.h"
#include "ChatStore.h"
#include "RowModel.h"

class HistoryPassage;

/// A question to the account's main agent while it is being written, with all that goes with it. Its files
/// are copies, which go with it unless it is sent.
class AskVynDraft : public AttachmentPicker, public std::enable_shared_from_this<AskVynDraft> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("QuickAsk makes it.")

public:
    struct File {
        QUuid file;
        QString name;
        QString path;
        /// It is shown as a picture.
        bool image;
        /// Of the picture there.
        QSizeF size;
        bool operator==(const File&) const = default;
        BOOST_DESCRIBE_CLASS(File, (), (file, name, path, image, size), (), ())
    };
    using Files = RowModel<File, &File::file>;

    Q_PROPERTY(ChatStore* store READ readStore CONSTANT)
    /// Asks for an answer that can be sent on.
    Q_PROPERTY(QString replyPrompt READ replyPrompt CONSTANT)
    /// Whom it goes to; empty while that isn't known.
    DERIVED(QString, name)
    DERIVED(QString, avatar)
    OBSERVED(QString, question)
    /// Stands below the question when it is sent.
    DERIVED(QString, quote)
    /// The same without the signs before its lines.
    DERIVED(QString, quotedText)
    ROWS(Files, files)
    /// Something is being loaded, added or sent.
    DERIVED(bool, busy)
    /// All that it began with is there.
    DERIVED(bool, ready)
    DERIVED(QString, error)
    /// There is something that can be summarized, translated or answered.
    DERIVED(bool, hasPromptContext)
    DERIVED(bool, canSend)
    DERIVED(bool, canRemoveSelection)

    AskVynDraft(Session session, AskInput input);
    ~AskVynDraft() override;

    static QString replyPrompt();

    /// Finds the agent, and brings in what the question began with. Again after a failure.
    Q_INVOKABLE void prepare();
    Q_INVOKABLE void choose(const QString& prompt);
    Q_INVOKABLE void removeSelection();
    Q_INVOKABLE void addFiles(const QList<QUrl>& files);
    /// Each a `LibraryFile`.
    Q_INVOKABLE void addFromLibrary(const QVariantList& files);
    Q_INVOKABLE void remove(const QUuid& file);
    Q_INVOKABLE void send();
    /// Nobody wants it any longer.
    void cancel();

Q_SIGNALS:
    /// `isSeen`: the agent's chat shows it, since the person has waited for that.
    void sent(bool isSeen);

private:
    using Load = std::function<Task<Attachment>()>;

    ChatStore* readStore() const;
    void check() const;
    /// Shows what went wrong. Nothing else is begun meanwhile.
    Task<> work(std::function<Task<>()> step);
    Task<> begin();
    /// All of them, or none.
    Task<> stage(std::vector<Load> loads);
    Taker taker() override;
    Task<> attachPicture(QImage picture);
    Task<> verifyMessages();
    Task<> deliver();
    QString quoted() const;
    std::optional<AskReplyOrigin> originFor(const QString& request, const Chat& vyn) const;
    void setStaged(std::vector<Attachment> list);

    const Session session;
    AskInput input;
    /// Older history in which the messages may stand: it stays when nobody looks at it any longer.
    std::vector<std::shared_ptr<HistoryPassage>> passages;
    std::optional<AskVynTarget> recipient;
    std::vector<Attachment> staged;
    std::map<QUuid, QSize> pictureSizes;
    /// The answer is meant for the chat that the messages are from.
    bool draftingReply = false;
    bool closed = false;
    QPropertyNotifier questionChange;
    TaskScope scope;
};
