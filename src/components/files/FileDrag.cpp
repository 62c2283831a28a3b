#include "FileDrag.h"

#include "DragDataProvider.h"
#include "SharedPromise.h"

#include <QDrag>
#include <QEventLoop>
#include <QGuiApplication>
#include <QMimeData>
#include <QQuickItemGrabResult>
#include <QQuickWindow>
#include <QTimer>
#include <QUrl>

namespace {

QPointer<WindowFile> dragged;

bool isButtonDown() {
    return QGuiApplication::mouseButtons() & Qt::LeftButton;
}

Task<QPixmap> pictureOf(QQuickItem& item) {
    constexpr QSizeF maximum(240, 180);
    const auto size = item.size();
    const auto shownSize = size.width() > maximum.width() || size.height() > maximum.height()
                               ? size.scaled(maximum, Qt::KeepAspectRatio)
                               : size;
    const auto scale = item.window()->effectiveDevicePixelRatio();
    const auto grab = item.grabToImage((shownSize * scale).toSize());
    if (!grab)
        co_return QPixmap();
    const SharedPromise<std::monostate> ready;
    QObject::connect(grab.data(), &QQuickItemGrabResult::ready, grab.data(), [ready] { ready.resolve({}); });
    co_await ready;
    auto picture = QPixmap::fromImage(grab->image());
    picture.setDevicePixelRatio(scale);
    co_return picture;
}

QByteArray addressOf(const QString& file) {
    return QUrl::fromLocalFile(file).toEncoded() + "\r\n";
}

/// The address of a file that doesn't exist, so that file managers show an error. The one of GNOME crashes if
/// it gets no address.
QByteArray missingFile() {
    return addressOf("/dev/null/" + QCoreApplication::translate("FileDrag", "Unavailable file"));
}

/// The data of a dragged file that may still be loading. While it is, other programs get no answer before the
/// drop.
class DeferredFile final : public QMimeData {
public:
    DeferredFile(WindowFile* file, std::function<void()> missed)
        : missed(std::move(missed)) {
        scope.start(load(file));
    }

private:
    Task<> load(WindowFile* file) {
        try {
            addresses = addressOf(co_await file->load());
        } catch (const std::exception&) {
            // The view that shows the file also shows why it can't be loaded.
            addresses = missingFile();
        }
        desktop.setAddresses(addresses);
        settled.quit();
    }

    QStringList formats() const override { return {"text/uri-list"}; }
    bool hasFormat(const QString& format) const override { return format == formats().constFirst(); }
    QVariant retrieveData(const QString& format, QMetaType) const override {
        if (!hasFormat(format) || (addresses.isEmpty() && isButtonDown()))
            return {};
        if (addresses.isEmpty()) {
            // Most programs wait this long for the data of a drop.
            constexpr auto dropTimeout = std::chrono::seconds(30);
            QTimer::singleShot(dropTimeout, &settled, &QEventLoop::quit);
            settled.exec();
        }
        if (!addresses.isEmpty())
            return addresses;
        missed();
        return missingFile();
    }

    QByteArray addresses;
    DragDataProvider desktop;
    mutable QEventLoop settled;
    const std::function<void()> missed;
    TaskScope scope;
};

} // namespace

WindowFile* FileDrag::current() {
    return dragged;
}

void FileDrag::keepToLeftButton(QQuickItem* item) {
    item->installEventFilter(this);
}

bool FileDrag::eventFilter(QObject*, QEvent* event) {
    const bool presses =
        event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick;
    if (!presses || static_cast<QMouseEvent*>(event)->button() == Qt::LeftButton)
        return false;
    event->ignore();
    return true;
}

bool FileDrag::isCovered(const QQuickItem* item) {
    // Follow the focus scopes, because no item has the active focus while a file is dragged from another
    // program's window.
    const auto* page = item->window() ? item->window()->contentItem() : nullptr;
    while (page && page->scopedFocusItem())
        page = page->scopedFocusItem();
    while (page && !page->inherits("QQuickOverlay"))
        page = page->parentItem();
    return page && !page->isAncestorOf(item);
}

void FileDrag::begin(WindowFile* file, QQuickItem* shown) {
    scope.cancelAll();
    if (file && shown && shown->window() && !isCovered(shown))
        scope.start(prepare(file, shown));
}

Task<> FileDrag::prepare(QPointer<WindowFile> file, QPointer<QQuickItem> shown) {
    const auto picture = co_await pictureOf(*shown);
    // Don't start the drag in a task, because it runs an event loop, in which other tasks continue.
    QMetaObject::invokeMethod(
        this, [this, file, shown, picture] { drag(file, shown, picture); }, Qt::QueuedConnection);
}

void FileDrag::drag(const QPointer<WindowFile>& file, QQuickItem* shown, const QPixmap& picture) {
    if (file && shown && shown->window() && isButtonDown()) {
        const QPointer<FileDrag> self(this);
        auto* const drag = new QDrag(shown->window());
        drag->setMimeData(new DeferredFile(file, [self] {
            if (self)
                Q_EMIT self->missed();
        }));
        drag->setPixmap(picture);
        drag->setHotSpot(QRectF(QPointF(), picture.deviceIndependentSize()).center().toPoint());
        dragged = file;
        // Don't allow moves, because file managers would delete the program's own copy.
        drag->exec(Qt::CopyAction);
        dragged.clear();
        // The view may have been deleted during the drag.
        if (!self)
            return;
    }
    Q_EMIT ended();
}

#include "moc_FileDrag.cpp"
