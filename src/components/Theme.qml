pragma Singleton
import QtQuick

/// Every colour and size of the program. A view never writes one of its own.
QtObject {
    id: theme

    enum Mode { System, Light, Dark }

    property int mode: Theme.System
    /// What the desktop asks for; kept up to date by the program.
    property bool desktopDark: false
    property bool reducedMotion: false
    property bool moreContrast: false
    readonly property bool dark: mode === Theme.Dark || (mode === Theme.System && desktopDark)

    // Surfaces
    readonly property color rail: dark ? "#101115" : "#E9EBF0"
    readonly property color sidebar: dark ? "#17181C" : "#F6F7F9"
    readonly property color content: dark ? "#1C1D21" : "#FFFFFF"
    readonly property color panel: dark ? "#1C1D21" : "#F3F4F7"
    readonly property color card: dark ? "#26272C" : "#FFFFFF"
    readonly property color popover: dark ? "#2A2B31" : "#FFFFFF"
    readonly property color scrim: dark ? Qt.rgba(0, 0, 0, 0.5) : Qt.rgba(0, 0, 0, 0.24)
    readonly property color tooltip: dark ? "#E8E9ED" : "#2A2C33"
    readonly property color tooltipText: dark ? "#17191E" : "#FFFFFF"

    // Text and icons
    readonly property color ink: dark ? "#F2F3F5" : "#17191E"
    readonly property color secondary: dark ? "#B1B6C0" : "#535964"
    readonly property color tertiary: dark ? "#989EAA" : "#636974"
    readonly property color quaternary: inkAt(dark ? 0.14 : 0.10)
    readonly property color separator: inkAt(dark ? 0.11 : 0.10)

    // Meaning
    readonly property color accent: dark ? "#63B1FF" : "#0A62BE"
    readonly property color accentFill: "#1175DC"
    readonly property color accentText: "#FFFFFF"
    readonly property color red: dark ? "#FF7A70" : "#C8322B"
    readonly property color redFill: dark ? "#C93B33" : "#C8322B"
    readonly property color orange: dark ? "#FFAE57" : "#A85400"
    readonly property color online: dark ? "#3CCB74" : "#23A55A"
    readonly property color noticeDot: dark ? "#FF6259" : "#E0382F"

    /// The ink colour at an opacity from 0 to 1.
    function inkAt(opacity: real): color {
        return Qt.rgba(ink.r, ink.g, ink.b, opacity);
    }
}
