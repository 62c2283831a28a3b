import QtQuick
import QtQuick.Templates as T
import Vyn

/// What screen readers call a page that lies over others and has no title: by `name`, the first heading on it, or else
/// by what has opened it.
QtObject {
    required property T.Popup page
    property string title
    /// Where nothing on the page says it.
    property string name
    property Item opener: null
    /// With the keyboard comes what wasn't there before.
    readonly property Item reached: page?.visible ? page.contentItem.Window.activeFocusItem : null

    function tell() {
        if (title === "")
            page.contentItem.parent.Accessible.name = name || ScreenReader.headingOn(page.contentItem) || ScreenReader.nameOf(opener ?? page.parent);
    }

    onReachedChanged: {
        if (!reached)
            return;
        tell();
        // Nothing on it has taken the keyboard: readers would be silent, as if it hadn't opened.
        if (reached === page.contentItem || reached === page.contentItem.parent)
            ScreenReader.follow(page.contentItem.parent);
    }
}
