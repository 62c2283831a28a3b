#include "AskAttachment.h"
#include "Attachment.h"
#include "NetworkError.h"

#include <QFile>
#include <QTemporaryDir>
#include <gtest/gtest.h>

TEST(AskAttachment, AttachesSmallPhotosAsPhotosAndOthersAsFiles) {
    const QTemporaryDir folder;
    constexpr qint64 limit = 10 << 20;
    struct Case {
        const char* name;
        qint64 size;
        std::optional<QString> type;
    };
    for (const auto& [name, size, type] :
         {Case{"a.png", limit, {}}, Case{"b.png", limit + 1, "image/png"}, Case{"c.svg", 9, "image/svg+xml"},
          Case{"d.pdf", 9, "application/pdf"}, Case{"e.unheard", 9, "application/octet-stream"}}) {
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly) && file.resize(size));
        const auto attachment = askAttachment(QUrl::fromLocalFile(file.fileName()));
        EXPECT_EQ(attachment.fileContentType, type) << name;
        EXPECT_EQ(QFile(attachment.url.toLocalFile()).size(), size) << name;
        attachment.discardOwnedFile();
    }
    for (const char* name : {"photo.heic", "scan.tiff"})
        EXPECT_THROW(askAttachment(QUrl::fromLocalFile(folder.filePath(name))), NetworkError) << name;
    EXPECT_THROW(askAttachment(QUrl("https://example.com/a.png")), NetworkError);
}
