#include "FailureNotices.h"

#include "ShownName.h"

#include <QQmlEngine>

FailureNotices& FailureNotices::shared() {
    static FailureNotices notices;
    return notices;
}

FailureNotices* FailureNotices::create(QQmlEngine*, QJSEngine*) {
    QJSEngine::setObjectOwnership(&shared(), QJSEngine::CppOwnership);
    return &shared();
}

void FailureNotices::add(Notice notice) {
    waiting.push_back(std::move(notice));
    if (waiting.size() == 1)
        showNext();
}

void FailureNotices::dismiss() {
    if (waiting.empty())
        return;
    const auto told = std::move(waiting.front());
    waiting.pop_front();
    showNext();
    if (told.dismissed)
        told.dismissed();
}

void FailureNotices::repeat() {
    if (waiting.empty())
        return;
    const auto again = std::move(waiting.front().again);
    dismiss();
    if (again)
        again();
}

void FailureNotices::forgetRepeatable() {
    const bool leaves = repeatable;
    std::erase_if(waiting, [](const Notice& notice) { return notice.again != nullptr; });
    if (leaves)
        showNext();
}

void FailureNotices::showNext() {
    const auto next = waiting.empty() ? Notice() : waiting.front();
    title = next.title;
    text = next.about.isEmpty() ? next.reason : tr("%1: %2").arg(inSentence(next.about), next.reason);
    repeatable = next.again != nullptr;
    // Set this last, because views then read the other properties.
    current = waiting.empty() ? 0 : ++last;
}

#include "moc_FailureNotices.cpp"
