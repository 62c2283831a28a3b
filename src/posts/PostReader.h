#pragma once

#include "ChatStore.h"
#include "NoticePost.h"
#include "ViewModel.h"

/// Loads a post for a view that shows it, once the view is seen.
class PostReader : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // One of the two, which stays as it is.
    OBSERVED(Conversation*, room)
    OBSERVED(ChatStore*, store)
    /// Its id.
    OBSERVED(QString, post)
    OBSERVED(bool, seen)
    DERIVED(NoticePost, entry)
    DERIVED(bool, loaded)
    DERIVED(bool, failed)

public:
    PostReader() { seen = true; }

    Q_INVOKABLE void load();

protected:
    void begin() override;

private:
    void show();
    void showKnown();
    Task<> fetch(QUuid id);
    Session session() const { return room ? room->session : store->session; }

    std::vector<QPropertyNotifier> changes;
    RunningTask loading;
    TaskScope scope;
};
