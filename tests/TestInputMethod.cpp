#include "TestInputMethod.h"

#include <QGuiApplication>
#include <QInputMethodEvent>
#include <private/qinputmethod_p.h>
#include <qpa/qplatforminputcontext.h>

class TestInputMethod::Context : public QPlatformInputContext {
public:
    explicit Context(Qt::LayoutDirection direction)
        : direction(direction) {}

    bool isValid() const override { return true; }
    Qt::LayoutDirection inputDirection() const override { return direction; }
    void commit() override {
        if (!composed.isEmpty())
            write(std::exchange(composed, {}));
    }
    void reset() override { composed.clear(); }
    bool filterEvent(const QEvent*) override {
        if (fromKey.isEmpty())
            return false;
        compose(std::exchange(fromKey, {}));
        return true;
    }

    void compose(const QString& letters) {
        composed = letters;
        QInputMethodEvent event(letters, {});
        QCoreApplication::sendEvent(QGuiApplication::focusObject(), &event);
    }

    static void write(const QString& letters) {
        QInputMethodEvent event;
        event.setCommitString(letters);
        QCoreApplication::sendEvent(QGuiApplication::focusObject(), &event);
    }

    const Qt::LayoutDirection direction;
    QString composed;
    QString fromKey;
};

TestInputMethod::TestInputMethod(Qt::LayoutDirection direction)
    : context(new Context(direction)) {
    QInputMethodPrivate::get(QGuiApplication::inputMethod())->testContext = context.get();
}

TestInputMethod::~TestInputMethod() {
    QInputMethodPrivate::get(QGuiApplication::inputMethod())->testContext = nullptr;
}

void TestInputMethod::compose(const QString& letters) {
    context->compose(letters);
}

void TestInputMethod::composeFromKey(const QString& letters) {
    context->fromKey = letters;
}

void TestInputMethod::hide() {
    QInputMethodEvent event;
    QCoreApplication::sendEvent(QGuiApplication::focusObject(), &event);
}

void TestInputMethod::write(const QString& letters) {
    Context::write(letters);
}
