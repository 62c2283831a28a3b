#include "WindowShape.h"

#include <QPainter>
#include <QPainterPath>
#include <QQuickWindow>
#include <QSGGeometryNode>
#include <QSGMaterial>
#include <QSGRenderNode>
#include <QSGRendererInterface>
#include <cmath>
#include <numbers>

namespace {

/// Erases what is below the item, as far as its vertices are opaque.
class CuttingShader : public QSGMaterialShader {
public:
    CuttingShader() {
        const QString shaders = ":/qt-project.org/scenegraph/shaders_ng/vertexcolor";
        setShaderFileName(VertexStage, shaders + ".vert.qsb");
        setShaderFileName(FragmentStage, shaders + ".frag.qsb");
        setFlag(UpdatesGraphicsPipelineState);
    }

    bool updateUniformData(RenderState& state, QSGMaterial*, QSGMaterial*) override {
        const auto matrix = state.combinedMatrix();
        const float opacity = 1;
        auto* data = state.uniformData()->data();
        std::memcpy(data, matrix.constData(), 64);
        std::memcpy(data + 64, &opacity, sizeof opacity);
        return true;
    }

    bool updateGraphicsPipelineState(RenderState&, GraphicsPipelineState* pipeline, QSGMaterial*,
                                     QSGMaterial*) override {
        pipeline->blendEnable = true;
        pipeline->srcColor = GraphicsPipelineState::Zero;
        pipeline->dstColor = GraphicsPipelineState::OneMinusSrcAlpha;
        return true;
    }
};

class CuttingMaterial : public QSGMaterial {
public:
    CuttingMaterial() { setFlag(Blending); }

    QSGMaterialType* type() const override {
        static QSGMaterialType type;
        return &type;
    }
    QSGMaterialShader* createShader(QSGRendererInterface::RenderMode) const override {
        return new CuttingShader;
    }
};

/// The area between the rounded rectangle and the item's edges, with a smooth transition of one pixel.
class CuttingNode : public QSGGeometryNode {
public:
    CuttingNode()
        : geometry(QSGGeometry::defaultAttributes_ColoredPoint2D(), 0) {
        geometry.setDrawingMode(QSGGeometry::DrawTriangles);
        setGeometry(&geometry);
        setMaterial(&material);
    }

    void setShape(const QRectF& outer, qreal inset, qreal radius, qreal pixel) {
        constexpr int steps = 16; // for each corner; even, so that one of them points into the corner
        struct Ray {
            QPointF clear, cut, edge;
        };
        std::vector<Ray> rays;
        const auto arcs = outer.adjusted(inset + radius, inset + radius, -inset - radius, -inset - radius);
        const QPointF centres[] = {arcs.bottomRight(), arcs.bottomLeft(), arcs.topLeft(), arcs.topRight()};
        for (int corner = 0; corner < 4; ++corner) {
            for (int step = 0; step <= steps; ++step) {
                const qreal angle = (corner + qreal(step) / steps) * std::numbers::pi / 2;
                const QPointF direction(std::cos(angle), std::sin(angle));
                const qreal reach =
                    (inset + radius) / std::max(std::abs(direction.x()), std::abs(direction.y()));
                rays.push_back({centres[corner] + direction * (radius - pixel / 2),
                                centres[corner] + direction * (radius + pixel / 2),
                                centres[corner] + direction * reach});
            }
        }

        geometry.allocate(int(rays.size()) * 12);
        auto* vertex = geometry.vertexDataAsColoredPoint2D();
        const auto put = [&](QPointF point, uchar alpha) {
            (vertex++)->set(float(point.x()), float(point.y()), 0, 0, 0, alpha);
        };
        for (size_t index = 0; index < rays.size(); ++index) {
            const auto& a = rays[index];
            const auto& b = rays[(index + 1) % rays.size()];
            put(a.clear, 0), put(a.cut, 255), put(b.clear, 0);
            put(b.clear, 0), put(a.cut, 255), put(b.cut, 255);
            put(a.cut, 255), put(a.edge, 255), put(b.cut, 255);
            put(b.cut, 255), put(a.edge, 255), put(b.edge, 255);
        }
        markDirty(DirtyGeometry);
    }

private:
    QSGGeometry geometry;
    CuttingMaterial material;
};

/// Like `CuttingNode`, for rendering without a graphics card.
class PaintedCuttingNode : public QSGRenderNode {
public:
    explicit PaintedCuttingNode(QQuickWindow* window)
        : window(window) {}

    void setShape(const QRectF& outer, qreal inset, qreal radius) {
        bounds = outer;
        path = QPainterPath();
        path.addRect(outer);
        path.addRoundedRect(outer.adjusted(inset, inset, -inset, -inset), radius, radius);
        markDirty(DirtyMaterial);
    }

private:
    void render(const RenderState* state) override {
        const auto* renderer = window->rendererInterface();
        auto* painter =
            static_cast<QPainter*>(renderer->getResource(window, QSGRendererInterface::PainterResource));
        if (const auto* clip = state->clipRegion(); clip && !clip->isEmpty())
            painter->setClipRegion(*clip, Qt::ReplaceClip);
        painter->setTransform(matrix()->toTransform());
        painter->setRenderHint(QPainter::Antialiasing);
        painter->setCompositionMode(QPainter::CompositionMode_DestinationOut);
        painter->fillPath(path, Qt::black);
    }
    StateFlags changedStates() const override { return {}; }
    RenderingFlags flags() const override { return BoundedRectRendering; }
    QRectF rect() const override { return bounds; }

    QQuickWindow* window;
    QRectF bounds;
    QPainterPath path;
};

} // namespace

WindowShape::WindowShape(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
    connect(this, &WindowShape::shapeChanged, this, &QQuickItem::update);
}

QSGNode* WindowShape::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    if (window()->rendererInterface()->graphicsApi() == QSGRendererInterface::Software) {
        auto* node = old ? static_cast<PaintedCuttingNode*>(old) : new PaintedCuttingNode(window());
        node->setShape(boundingRect(), inset, radius);
        return node;
    }
    auto* node = old ? static_cast<CuttingNode*>(old) : new CuttingNode;
    node->setShape(boundingRect(), inset, radius, 1 / window()->effectiveDevicePixelRatio());
    return node;
}

#include "moc_WindowShape.cpp"
