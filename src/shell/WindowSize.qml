pragma Singleton
import QtQml

/// The sizes of the windows with chats.
QtObject {
    readonly property int defaultWidth: 1040
    readonly property int defaultHeight: 720
    /// The width of a window with a single chat, and the minimum width of the main window.
    readonly property int chatWidth: 700
    readonly property int minimumHeight: 550

    readonly property int railWidth: 60
    // Including the rail
    readonly property int sidebarMinimumWidth: 270
    readonly property int sidebarIdealWidth: 340
    readonly property int sidebarMaximumWidth: 400
    readonly property int detailMinimumWidth: 390
}
