import QtQuick
import QtQuick.Templates as T
import Vyn

/// Provides screen readers with a name for popups that have no title: `name`, the first heading in the popup,
/// or the name of the item that has opened it.
QtObject {
    required property T.Popup page
    property string title
    /// Only needed if nothing on the page says it.
    property string name
    property Item opener: null
    /// When the focus changes, there may be content that didn't exist before.
    readonly property Item reached: page?.visible ? page.contentItem.Window.activeFocusItem : null

    function announce() {
        if (title === "")
            page.contentItem.parent.Accessible.name = name || ScreenReader.headingOn(page.contentItem) || ScreenReader.nameOf(opener ?? page.parent);
    }

    onReachedChanged: {
        if (!reached)
            return;
        announce();
        // If nothing on the page takes the focus, report the page itself. Otherwise, screen readers don't
        // announce that it has opened.
        if (reached === page.contentItem || reached === page.contentItem.parent)
            ScreenReader.follow(page.contentItem.parent);
    }
}
