#pragma once
#include "engine/scene/colliders.h"
#include "engine/scene/scene_fields.h"
#include "zoltlib/colliders/box_grid.h"
#include "zoltlib/colliders/spatial_binary_tree.h"

namespace ostrel {

// Approximates the mesh of its object by box colliders. After Calculate(), the host calls Advance() once a tick while
// `isCalculating`. Meanwhile the object stands at the origin, on a layer of its own.
class ZoltPrimitiveCollidersCreator : public engine::Component {
public:
    bool mergeBoxesToReduceNumber = true;  // a run always merges
    int spatialTreeLevelDepth = 9;
    bool outputTimeMeasurements = false;
    bool createAsStatic = true;
    engine::Ref<engine::Object> colliderContainer;  // where the holder "Colliders" lies; none: the own object
    bool avoidGapsInside = false;                   // a solid, not a shell
    bool avoidExceedingMesh = false;                // only cells that lie wholly inside
    int boxesPerEdge = 20;
    engine::Shared<engine::PhysicsMaterial> physicsMaterialForColliders;
    int itemsPerUpdate = 100;
    bool createOnHolder = true;  // else on the object itself
    SCENE_FIELDS(mergeBoxesToReduceNumber, spatialTreeLevelDepth, outputTimeMeasurements, createAsStatic,
                 colliderContainer, avoidGapsInside, avoidExceedingMesh, boxesPerEdge, itemsPerUpdate, createOnHolder)

    bool isCalculating = false, isFillingTris = false, isMerging = false, isAddingColls = false;
    std::string statusText;
    int colliderCounter = 0;

    void OnValidate();
    void Calculate();  // without a mesh it gets no further than "Starting . . .", until it is aborted
    void Advance();    // a slice of whatever phase is due
    void AdvanceFillingTris();
    void AdvanceMerging();
    void OnMergingDone();
    void AdvanceAddingColliders();
    void AbortCalculation();  // colliders that were added stay

    void OnDestroy() override { Restore(); }

private:
    struct Before {
        engine::Ref<engine::Object> parent;
        int childIndex = 0, layer = 0;
        glm::vec3 position, scale;
        glm::quat rotation;
        bool isKinematic = false, usesGravity = false;
    };
    void MoveToOrigin(int layer);
    void PrepareHolder(const engine::Shared<engine::Mesh>& mesh);
    BoxGrid::IsFilled CellTest() const;
    void Finish();
    void Restore();
    void LogTime(const char* what, double since) const;

    std::optional<Before> m_before;
    engine::Ref<engine::Object> m_holder, m_tempParent;
    engine::Bounds m_bounds;
    std::optional<SpatialBinaryTree> m_tree;
    std::optional<BoxGrid> m_grid;
    size_t m_nextCollider = 0;
    double m_runBegan = 0, m_phaseBegan = 0;  // milliseconds of work
};

}  // namespace ostrel
