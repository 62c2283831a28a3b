import QtQuick
import QtQuick.Templates as T
import Vyn

/// A line between the groups of a menu.
T.MenuSeparator {
    /// See `MenuItem`.
    property bool offered: true

    implicitHeight: 9
    height: offered ? implicitHeight : 0
    visible: offered
    leftPadding: 8
    rightPadding: 8
    verticalPadding: 4

    contentItem: Separator {}
}
