#include "ProcessSandbox.h"

#include <QCoreApplication>
#include <QFile>
#include <QPainter>
#include <QPdfDocument>
#include <cstdio>
#include <sys/resource.h>

// Renders the pages of a PDF file in a separate process, because a few kilobytes can keep a PDF library busy
// forever. The messenger ends the process if it takes too long.
// The argument is the file. The program first prints the sizes of all pages. Then it answers each line "page
// width" with a line "width height" and the pixels.

namespace {

constexpr int maxPages = 5000;
constexpr int maxSide = 4096;

QImage draw(QPdfDocument& document, int page, int width) {
    const auto size = document.pagePointSize(page);
    if (size.isEmpty())
        return {};
    const auto room = size.scaled(qBound(1, width, maxSide), maxSide, Qt::KeepAspectRatio).toSize();
    // PDF pages have a transparent background.
    QImage paper(room.expandedTo({1, 1}), QImage::Format_RGB32);
    paper.fill(Qt::white);
    QPainter(&paper).drawImage(0, 0, document.render(page, paper.size()));
    return paper;
}

} // namespace

int main(int count, char** arguments) {
    closeInheritedDescriptors();
    const QCoreApplication application(count, arguments);
    QFile file(application.arguments().value(1));
    if (!file.open(QIODevice::ReadOnly) || !dropRootPrivileges() || !enterSandbox())
        return 1;
    const rlimit memory{1 << 30, 1 << 30};
    setrlimit(RLIMIT_AS, &memory);

    QPdfDocument document;
    document.load(&file);
    const int pages = std::min(document.pageCount(), maxPages);
    if (document.status() != QPdfDocument::Status::Ready || pages < 1)
        return 1;
    for (int page = 0; page < pages; ++page) {
        const auto size = document.pagePointSize(page);
        std::printf("%.0f %.0f ", size.width(), size.height());
    }
    std::puts("");
    std::fflush(stdout);

    for (int page = 0, width = 0; std::scanf("%d %d", &page, &width) == 2;) {
        const auto picture = page >= 0 && page < pages ? draw(document, page, width) : QImage();
        std::printf("%d %d\n", picture.width(), picture.height());
        std::fwrite(picture.constBits(), 1, size_t(picture.sizeInBytes()), stdout);
        std::fflush(stdout);
    }
}
