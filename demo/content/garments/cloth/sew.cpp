#include <stdexcept>

#include "demo/content/garments/cloth/cloth.h"
#include "demo/content/garments/pattern/triangulate.h"

namespace ostrel::content::garments {
namespace {

// Points of cloth that seams declare to be one.
class Joints {
public:
    int Add() {
        m_parent.push_back(int(m_parent.size()));
        return m_parent.back();
    }
    int Find(int i) {
        while (m_parent[i] != i) i = m_parent[i] = m_parent[m_parent[i]];
        return i;
    }
    void Join(int a, int b) {
        a = Find(a), b = Find(b);
        m_parent[std::max(a, b)] = std::min(a, b);
    }
    size_t Count() const { return m_parent.size(); }

private:
    std::vector<int> m_parent;
};

struct CutPiece {
    FlatMesh mesh;
    std::vector<std::vector<int>> sidePoints;
};

class Sewing {
public:
    explicit Sewing(const Pattern& pattern) {
        m_cloth.sheetSize = pattern.sheetSize;
        m_cloth.areas = pattern.areas;
        for (const Piece& piece : pattern.pieces) {
            const CutPiece cut = CutOut(piece);
            AddHalf(piece, cut, false);
            AddHalf(piece, cut, true);
        }
        Settle();
    }
    Cloth Take() { return std::move(m_cloth); }

private:
    // Both sides of a seam get the same number of points.
    CutPiece CutOut(const Piece& piece) {
        CutPiece cut;
        Polyline outline;
        for (const Side& side : piece.sides) {
            int steps = std::max(1, int(std::lround(LineLength(side.line) / piece.spacing)));
            if (!side.seam.empty()) steps = m_stepsOfSeam.try_emplace(side.seam, steps).first->second;
            std::vector<int> points;
            for (int i = 0; i <= steps; ++i) {
                points.push_back(int(outline.size()));
                if (i < steps) outline.push_back(PointAt(side.line, float(i) / steps));
            }
            cut.sidePoints.push_back(points);
        }
        cut.sidePoints.back().back() = 0;
        std::vector<Polyline> lines;
        for (const Polyline& line : piece.designLines) {
            const int steps = std::max(1, int(std::lround(LineLength(line) / piece.spacing)));
            Polyline& sampled = lines.emplace_back();
            for (int i = 0; i <= steps; ++i) sampled.push_back(PointAt(line, float(i) / steps));
        }
        try {
            cut.mesh = Triangulate(outline, lines, piece.spacing);
        } catch (const std::runtime_error& error) {
            throw std::runtime_error(piece.name + ": " + error.what());
        }
        return cut;
    }

    void AddHalf(const Piece& piece, const CutPiece& cut, bool mirrored) {
        const float side = mirrored ? -1.0f : 1.0f;
        const int first = int(m_cloth.sheet.size());
        PieceFrame frame = piece.frame;
        frame.origin = mirrored ? piece.mirroredOnSheet : piece.onSheet;
        frame.side = side;
        for (Vec2 p : cut.mesh.points) {
            m_cloth.sheet.push_back(piece.OnSheet(p, mirrored));
            m_cloth.particle.push_back(m_joints.Add());
            const Vec3 w = piece.wrap(p);
            m_wrapped.push_back({w.x * side, w.y, w.z});
            m_stiffness.push_back(piece.stiffness);
            frame.length = std::max(frame.length, -p.y);
        }
        for (size_t i = 0; i < piece.sides.size(); ++i) JoinSide(piece.sides[i], cut.sidePoints[i], first, mirrored);
        const bool flipped = frame.facing * side < 0;
        for (const Triangle& t : cut.mesh.triangles) {
            const Vec2 middle = (cut.mesh.points[t[0]] + cut.mesh.points[t[1]] + cut.mesh.points[t[2]]) * (1 / 3.0f);
            m_cloth.triangles.push_back({first + t[0], first + t[flipped ? 2 : 1], first + t[flipped ? 1 : 2]});
            m_cloth.area.push_back(piece.area(middle, mirrored));
            m_cloth.piece.push_back(int(m_cloth.frames.size()));
        }
        m_cloth.frames.push_back(frame);
    }

    void JoinSide(const Side& side, const std::vector<int>& points, int first, bool mirrored) {
        const int count = int(points.size());
        for (int i = 0; i < count; ++i) {
            const int joint = first + points[i];
            if (side.held) m_held.push_back(joint);
            if (side.seam.empty()) continue;
            const char* half = side.centre ? "|" : mirrored ? "-" : "+";
            const std::string key = side.seam + half + std::to_string(side.backwards ? count - 1 - i : i);
            auto [known, isNew] = m_jointOfSeamPoint.try_emplace(key, joint);
            if (!isNew) m_joints.Join(known->second, joint);
        }
    }

    // Numbers the particles anew and lays each at the mean of the places that its pieces want.
    void Settle() {
        std::vector<int> number(m_joints.Count(), -1);
        std::vector<float> shares;
        for (size_t i = 0; i < m_joints.Count(); ++i) {
            int& particle = number[m_joints.Find(int(i))];
            if (particle < 0) {
                particle = int(shares.size());
                m_cloth.position.push_back({0, 0, 0});
                m_cloth.stiffness.push_back(0);
                shares.push_back(0);
            }
            m_cloth.particle[i] = particle;
            m_cloth.position[particle] += m_wrapped[i];
            m_cloth.stiffness[particle] += m_stiffness[i];
            ++shares[particle];
        }
        for (size_t i = 0; i < shares.size(); ++i) {
            m_cloth.position[i] /= shares[i];
            m_cloth.stiffness[i] /= shares[i];
        }
        m_cloth.held.assign(shares.size(), 0);
        for (int joint : m_held) m_cloth.held[m_cloth.particle[joint]] = 1;
    }

    Cloth m_cloth;
    Joints m_joints;
    std::map<std::string, int> m_stepsOfSeam, m_jointOfSeamPoint;
    std::vector<Vec3> m_wrapped;
    std::vector<float> m_stiffness;
    std::vector<int> m_held;
};

}  // namespace

Cloth Sew(const Pattern& pattern) {
    return Sewing(pattern).Take();
}

}  // namespace ostrel::content::garments
