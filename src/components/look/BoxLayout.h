#pragma once

#include <QQuickItem>

/// Arranges its children in a column or a row, as soon as one of them changes. Qt's own positioners only do
/// that just before the next frame, which is too late for code that needs the height immediately. Children
/// without a length leave no gap.
class BoxLayout : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool horizontal MEMBER m_horizontal WRITE setHorizontal NOTIFY changed)
    Q_PROPERTY(qreal spacing MEMBER m_spacing WRITE setSpacing NOTIFY changed)
    /// Where to place children that are narrower than the layout, or lower in a horizontal one: 0 is the
    /// start, 1 the end. In a column, right-to-left texts (`rightToLeft`) are always placed at the end.
    Q_PROPERTY(qreal alignment MEMBER m_alignment WRITE setAlignment NOTIFY changed)

public:
    explicit BoxLayout(QQuickItem* parent = nullptr);
    ~BoxLayout() override;

    void setHorizontal(bool horizontal);
    void setSpacing(qreal spacing);
    void setAlignment(qreal alignment);

Q_SIGNALS:
    void changed();

protected:
    /// The children to arrange, in their order.
    virtual QList<QQuickItem*> members() const { return childItems(); }
    void arrange();
    void componentComplete() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;

    /// Set while several things are being changed. `arrange` has to be called again afterwards.
    bool m_changing = false;

private:
    void set(auto& member, auto value);
    void place();

    bool m_horizontal = false;
    qreal m_spacing = 0;
    qreal m_alignment = 0;
    bool m_stale = false;
    /// Some children aren't placed at the start, so they have to move when the size changes.
    bool m_aside = false;
};
