import QtQuick
import QtQuick.Templates as T
import Vyn

/// A line between the groups of a menu.
T.MenuSeparator {
    implicitHeight: 9
    leftPadding: 8
    rightPadding: 8
    verticalPadding: 4

    contentItem: Separator {}
}
