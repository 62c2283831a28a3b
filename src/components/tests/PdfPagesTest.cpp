#include "PdfPages.h"

#include "Awaiting.h"

#include <QPainter>
#include <QPdfWriter>
#include <QTemporaryDir>
#include <gtest/gtest.h>

TEST(PdfPages, AreRenderedByAnotherProgram) {
    const QTemporaryDir folder;
    const auto path = folder.filePath("Plan.pdf");
    {
        QPdfWriter writer(path);
        writer.setPageSize(QPageSize(QPageSize::A5));
        QPainter painter(&writer);
        writer.newPage();
        painter.fillRect(0, 0, writer.width(), writer.height(), Qt::red);
    }
    PdfPages pages;
    QMap<int, QImage> drawn;
    QObject::connect(&pages, &PdfPages::drawn, &pages,
                     [&](int page, const QImage& picture) { drawn[page] = picture; });
    pages.file = path;
    pages.draw(0, 100);
    pages.draw(1, 200);
    EVENTUALLY(drawn.size() == 2);
    EXPECT_EQ(pages.sizes.value().size(), 2);
    EXPECT_EQ(drawn[0].width(), 100);
    EXPECT_EQ(drawn[0].pixelColor(50, 70), QColor(Qt::white));
    EXPECT_EQ(drawn[1].pixelColor(100, 140), QColor(Qt::red));
    EXPECT_FALSE(pages.failed);
}

TEST(PdfPages, FailForAnInvalidFile) {
    const QTemporaryDir folder;
    QFile file(folder.filePath("Broken.pdf"));
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write("%PDF-1.7");
    file.close();
    PdfPages pages;
    pages.file = file.fileName();
    EVENTUALLY(pages.failed);
}

TEST(PdfPages, FailIfTheOtherProgramSendsTooMuchData) {
    const QTemporaryDir folder;
    QFile reader(folder.filePath("reader"));
    ASSERT_TRUE(reader.open(QFile::WriteOnly));
    reader.write("#!/bin/sh\necho 100 100\nexec /bin/cat /dev/zero\n");
    reader.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    reader.close();
    PdfPages pages;
    pages.program = reader.fileName();
    pages.file = "Plan.pdf";
    EVENTUALLY(pages.failed);
}
