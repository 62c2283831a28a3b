#pragma once

#include <QStringList>

/// Records what screen readers are notified of, as long as this object exists.
class RecordedAnnouncements {
public:
    RecordedAnnouncements();
    ~RecordedAnnouncements();

    /// The announcements, which are independent of the focus.
    static QStringList words;
    /// The names of the elements that have got the focus.
    static QStringList reached;
};
