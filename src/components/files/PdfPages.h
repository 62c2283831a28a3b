#pragma once

#include "Observed.h"

#include <QCoreApplication>
#include <QImage>
#include <QProcess>
#include <QTimer>
#include <QVariant>
#include <QtQml/qqmlregistration.h>
#include <deque>

/// The pages of a PDF. Another program reads the file, because a few kilobytes can keep a reader busy for
/// ever: it is ended when it takes too long.
class PdfPages : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QString, file)
    /// How large each page is, in points. None while they aren't known.
    DERIVED(QVariantList, sizes)
    /// The file can't be shown.
    DERIVED(bool, failed)

public:
    PdfPages();
    ~PdfPages() override;

    /// Reads the file. Set before that.
    QString program = QCoreApplication::applicationDirPath() + "/vyn-pdf";

    /// Answered by `drawn`. What is asked for last comes first: the person has gone on to it.
    void draw(int page, int width);
    /// Nobody waits for that page any longer.
    void forget(int page);

Q_SIGNALS:
    void drawn(int page, const QImage& picture);

private:
    struct Wish {
        int page;
        int width;
    };

    void begin();
    void read();
    bool readSizes();
    bool readPicture();
    void ask();
    void fail();

    QProcess process;
    QTimer patience;
    std::deque<Wish> wishes;
    /// The page that is being drawn.
    std::optional<int> present;
    /// Of its picture, once that is known.
    QSize coming;
    QPropertyNotifier change;
};
