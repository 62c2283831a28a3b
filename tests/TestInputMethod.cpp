#include "TestInputMethod.h"

#include <QGuiApplication>
#include <QInputMethodEvent>
#include <private/qinputmethod_p.h>
#include <qpa/qplatforminputcontext.h>

class TestInputMethod::Context : public QPlatformInputContext {
public:
    bool isValid() const override { return true; }
    void commit() override {
        QInputMethodEvent event;
        event.setCommitString(std::exchange(composed, {}));
        if (!event.commitString().isEmpty())
            QCoreApplication::sendEvent(QGuiApplication::focusObject(), &event);
    }

    QString composed;
};

TestInputMethod::TestInputMethod()
    : context(new Context) {
    QInputMethodPrivate::get(QGuiApplication::inputMethod())->testContext = context.get();
}

TestInputMethod::~TestInputMethod() {
    QInputMethodPrivate::get(QGuiApplication::inputMethod())->testContext = nullptr;
}

void TestInputMethod::compose(const QString& letters) {
    context->composed = letters;
    QInputMethodEvent event(letters, {});
    QCoreApplication::sendEvent(QGuiApplication::focusObject(), &event);
}
