#include "NewAttachment.h"

#include "Worker.h"

#include <QImage>
#include <QScopeGuard>
#include <atomic>

namespace {

/// Deletes the new file unless it is taken.
class Offered {
public:
    explicit Offered(Attachment attachment)
        : attachment(std::move(attachment)) {}
    Offered(const Offered&) = delete;
    ~Offered() {
        if (!isTaken)
            attachment.discardOwnedFile();
    }
    Attachment take() {
        isTaken = true;
        return attachment;
    }

private:
    Attachment attachment;
    bool isTaken = false;
};

template <class Make>
Task<Attachment> offer(Make make) {
    const auto made = co_await inBackground([make] { return std::make_shared<Offered>(make()); });
    co_return made->take();
}

} // namespace

Task<Attachment> NewAttachment::copy(QUrl file, std::optional<QString> fileContentType) {
    const auto isWanted = std::make_shared<std::atomic<bool>>(true);
    const auto end = qScopeGuard([isWanted] { *isWanted = false; });
    const Attachment::Copy options{.fileContentType = fileContentType,
                                   .isWanted = [isWanted] { return isWanted->load(); }};
    co_return co_await offer([file, options] { return Attachment::copy(file, options); });
}

Task<Attachment> NewAttachment::pasted(QImage picture) {
    co_return co_await offer([picture] { return Attachment::pasted(picture); });
}

Task<Attachment> NewAttachment::edited(QImage picture) {
    co_return co_await offer([picture] { return Attachment::edited(picture); });
}

Task<Attachment> NewAttachment::made(std::function<Attachment()> make) {
    co_return co_await offer(std::move(make));
}
