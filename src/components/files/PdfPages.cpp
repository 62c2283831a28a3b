#include "PdfPages.h"

#include <QSizeF>

namespace {

constexpr int maxSide = 4096;
/// The maximum length of the line with the page sizes, in bytes.
constexpr qint64 maxLineLength = 1 << 20;
constexpr qint64 maxPictureSize = 4LL * maxSide * maxSide;

} // namespace

PdfPages::PdfPages() {
    file.onChange(this, &PdfPages::begin);
    timeoutTimer.setSingleShot(true);
    timeoutTimer.setInterval(5000);
    connect(&timeoutTimer, &QTimer::timeout, this, &PdfPages::fail);
    connect(&process, &QProcess::readyReadStandardOutput, this, &PdfPages::read);
    connect(&process, &QProcess::finished, this, &PdfPages::fail);
    connect(&process, &QProcess::errorOccurred, this, &PdfPages::fail);
}

PdfPages::~PdfPages() {
    process.disconnect(this);
    process.kill();
    process.waitForFinished();
}

void PdfPages::begin() {
    // Don't pass the program's environment on, because the file might be malicious.
    QProcessEnvironment environment;
    environment.insert("LC_ALL", "C.UTF-8");
    process.setProcessEnvironment(environment);
    process.setStandardErrorFile(QProcess::nullDevice());
    process.start(program, {file.value()});
    timeoutTimer.start();
}

void PdfPages::fail() {
    if (failed)
        return;
    failed = true;
    timeoutTimer.stop();
    process.kill();
}

void PdfPages::draw(int page, int width) {
    forget(page);
    renderRequests.push_back({page, width});
    requestNext();
}

void PdfPages::forget(int page) {
    std::erase_if(renderRequests, [page](const RenderRequest& request) { return request.page == page; });
}

void PdfPages::requestNext() {
    if (requestedPage || renderRequests.empty() || sizes.value().isEmpty() || failed)
        return;
    const auto request = renderRequests.back();
    renderRequests.pop_back();
    requestedPage = request.page;
    process.write(QByteArray::number(request.page) + ' ' + QByteArray::number(request.width) + '\n');
    timeoutTimer.start();
}

void PdfPages::read() {
    while (!failed && (sizes.value().isEmpty() ? readSizes() : readPicture()))
        requestNext();
    // Only one picture is requested at a time, so there can't be more data.
    if (process.bytesAvailable() > maxPictureSize + maxLineLength)
        fail();
}

/// Like `readPicture`, returns false until all data has been received.
bool PdfPages::readSizes() {
    if (!process.canReadLine()) {
        if (process.bytesAvailable() > maxLineLength)
            fail();
        return false;
    }
    const auto numbers = process.readLine().simplified().split(' ');
    QVariantList list;
    for (qsizetype at = 0; at + 1 < numbers.size(); at += 2) {
        const QSizeF size(numbers[at].toDouble(), numbers[at + 1].toDouble());
        list.append(size.isEmpty() ? QSizeF(1, 1) : size);
    }
    if (list.isEmpty()) {
        fail();
        return false;
    }
    timeoutTimer.stop();
    sizes = list;
    return true;
}

bool PdfPages::readPicture() {
    if (incomingSize.isEmpty()) {
        if (!requestedPage || !process.canReadLine())
            return false;
        const auto numbers = process.readLine().simplified().split(' ');
        incomingSize = {numbers.value(0).toInt(), numbers.value(1).toInt()};
        if (incomingSize.isEmpty() || incomingSize.width() > maxSide || incomingSize.height() > maxSide) {
            fail();
            return false;
        }
    }
    const qint64 bytes = qint64(incomingSize.width()) * incomingSize.height() * 4;
    if (process.bytesAvailable() < bytes)
        return false;
    QImage picture(incomingSize, QImage::Format_RGB32);
    process.read(reinterpret_cast<char*>(picture.bits()), bytes);
    timeoutTimer.stop();
    incomingSize = {};
    Q_EMIT drawn(*std::exchange(requestedPage, std::nullopt), picture);
    return true;
}

#include "moc_PdfPages.cpp"
