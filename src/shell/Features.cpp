#include "Features.h"

#include "AppStateViewModel.h"
#include "AskReplies.h"
#include "ChatAlerts.h"
#include "ChatStore.h"
#include "MessageReminders.h"

#include <QEventLoop>
#include <QTimer>

void startFeatures(const MacSession& session) {
    if (session.account.id.isEmpty())
        return;
    session.get<ChatStore>();
    session.get<AskReplies>();
    session.get<ChatAlerts>();
    session.get<MessageReminders>().restoreNotifications();
}

void awaitSession(AppStateViewModel& model) {
    if (!model.restoring)
        return;
    QEventLoop loop;
    const auto known = model.restoring.addNotifier([&loop] { loop.quit(); });
    // The desktop may ask for a password first.
    QTimer::singleShot(100, &loop, &QEventLoop::quit);
    loop.exec();
}
