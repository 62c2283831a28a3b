pragma Singleton
import QtQml

/// The sizes that the windows with chats share.
QtObject {
    readonly property int defaultWidth: 1040
    readonly property int defaultHeight: 720
    /// A window with a chat alone, and the narrowest one with the list beside it.
    readonly property int chatWidth: 700
    readonly property int leastHeight: 550

    readonly property int railWidth: 60
    // With the rail in it
    readonly property int sidebarLeastWidth: 270
    readonly property int sidebarIdealWidth: 340
    readonly property int sidebarMostWidth: 400
    readonly property int detailLeastWidth: 390
}
