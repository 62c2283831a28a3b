#include "FailureReporter.h"

void FailureReporter::report(FailureNotices::Notice notice) const {
    if (session.isCurrent())
        FailureNotices::shared().add(std::move(notice));
}

void FailureReporter::reportInBackground(const QString& reason, const QString& about) const {
    report({.title = tr("Couldn’t complete the action"),
            .about = about.isEmpty() ? tr("On a page you’ve closed") : about,
            .reason = reason});
}

void FailureReporter::end() {
    // Notices with a “Try again” button must not be repeated for the next account.
    FailureNotices::shared().forgetRepeatable();
    SessionPart::end();
}

#include "moc_FailureReporter.cpp"
