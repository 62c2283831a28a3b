#pragma once

#include "HelperPrograms.h"
#include "Observed.h"

#include <QImage>
#include <QProcess>
#include <QTimer>
#include <QVariant>
#include <QtQml/qqmlregistration.h>
#include <deque>

/// The pages of a PDF. A separate program renders them, and is killed if it takes too long, because even a
/// file of a few kilobytes can keep it busy forever.
class PdfPages : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QString, file)
    /// The size of each page in points, or empty until it is known.
    DERIVED(QVariantList, sizes)
    DERIVED(bool, failed)

public:
    PdfPages();
    ~PdfPages() override;

    /// The program that reads the file. Only change it before `file` is set.
    QString program = helperProgram("vyn-pdf");

    /// Requests a picture of a page, which `drawn` delivers. The latest request is handled first, because the
    /// person has scrolled to that page.
    void draw(int page, int width);
    /// Removes the request for a page that isn't needed any more.
    void forget(int page);

Q_SIGNALS:
    void drawn(int page, const QImage& picture);

private:
    struct RenderRequest {
        int page;
        int width;
    };

    void begin();
    void read();
    bool readSizes();
    bool readPicture();
    void requestNext();
    void fail();

    QProcess process;
    QTimer timeoutTimer;
    std::deque<RenderRequest> renderRequests;
    /// The page whose picture has been requested.
    std::optional<int> requestedPage;
    /// The size of the picture that is being received, or empty until it is known.
    QSize incomingSize;
};
