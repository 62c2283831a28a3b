pragma Singleton
import QtQuick
import Vyn

/// What tints the icons and titles of a category.
QtObject {
    readonly property color neutral: Theme.ink
    readonly property color blue: Theme.dark ? "#409CFF" : "#087EFF"
    readonly property color green: Theme.dark ? "#30D477" : "#008F45"
    readonly property color rose: Theme.dark ? "#FF709E" : "#E13D79"
    readonly property color purple: Theme.dark ? "#A58AFF" : "#8054F5"
}
