/*
 * Covers a mesh with box colliders, in steps spread over several calls. Calculate() moves the
 * object to the origin on an unused layer and prepares a holder. Each Advance() then works on the
 * phase whose flag is set: filling the triangle tree, merging grid cells, adding colliders; a
 * phase that ends sets the flag of the next. Meanwhile m_before keeps the object's former state,
 * which Finish() and AbortCalculation() both put back through Restore().
 */
#include "zoltlib/colliders/zolt_primitive_colliders_creator.h"

#include "engine/core/log.h"
#include "engine/core/text/dates.h"
#include "engine/core/text/text.h"
#include "engine/scene/scene_settings.h"
#include "engine/scene/space.h"

namespace ostrel {
namespace {

template <class... Kinds>
void RemoveComponents(engine::Object& object) {
    // Get() must stop finding a component once it is destroyed, or this loop would not end. Kinds
    // go in the order in which they are named.
    const auto removeAll = [&]<class Kind>() {
        while (Kind* component = object.Get<Kind>()) object.DestroyComponent(*component);
    };
    (removeAll.template operator()<Kinds>(), ...);
}

// A layer counts as unused when its name is empty; those below 8 are not considered. Throws if all
// the others have names.
int FreeLayer(engine::World& world) {
    constexpr size_t kFirstUserLayer = 8;
    const auto& names = engine::SceneSettings::Of(world).layerNames;
    for (size_t layer = kFirstUserLayer; layer < names.size(); ++layer)
        if (names[layer].empty()) return static_cast<int>(layer);
    throw std::runtime_error("Didn't find unused layer for temporary assignment");
}

// "00:00:01.2500000"
std::string ElapsedText(double milliseconds) {
    const auto ticks = std::chrono::round<engine::Ticks>(std::chrono::duration<double, std::milli>(milliseconds));
    const bool isWhole = ticks % std::chrono::seconds(1) == engine::Ticks(0);
    // The clock format has no place for days, so they go in front: 25 hours give "1.01:00:00".
    const auto days = static_cast<int>(engine::ToDays(ticks));
    return (days > 0 ? std::to_string(days) + "." : "") +
           engine::FormatDate({ticks}, isWhole ? "HH:mm:ss" : "HH:mm:ss.fffffff");
}

}  // namespace

void ZoltPrimitiveCollidersCreator::OnValidate() {
    if (!colliderContainer) colliderContainer = &GetObject();
}

void ZoltPrimitiveCollidersCreator::Calculate() {
    // An open run has to be undone first, or MoveToOrigin() would save the temporary pose as the
    // one to go back to.
    AbortCalculation();
    OnValidate();
    isCalculating = true;
    statusText = "Starting . . .";
    m_runBegan = m_phaseBegan = GetWorld().GetClock().WorkMilliseconds();
    // 0 and less become 3, and 150 becomes 100, or 50 when cells must stay within the mesh. The
    // number of cells grows with the cube of this: 100 per edge are 1,000,000.
    boxesPerEdge = boxesPerEdge <= 0 ? 3 : std::min(boxesPerEdge, avoidExceedingMesh ? 50 : 100);
    const auto* renderer = Get<engine::MeshRenderer>();
    // No phase flag is set yet, so Advance() does nothing after this return, and isCalculating
    // stays true until an abort.
    if (!renderer || !renderer->GetMesh()) return;

    // The layer is looked up before the object is touched, so a throw leaves it where it was.
    MoveToOrigin(FreeLayer(GetWorld()));
    if (!createOnHolder) RemoveComponents<engine::BoxCollider>(GetObject());
    PrepareHolder(renderer->GetMesh());

    const glm::vec3 origin = engine::PositionOf(*colliderContainer);
    engine::Bounds seen = engine::WorldBounds(engine::ComponentsBelow<engine::MeshRenderer>(*colliderContainer));
    // The grid also reaches to the container's origin: a mesh from 4 to 6 along x gets cells from
    // 0 to 6.
    seen.Add(origin);
    m_bounds = {seen.min - origin, seen.max - origin, false};
    m_tree.emplace(renderer->GetMesh(), spatialTreeLevelDepth);
    isFillingTris = true;
}

// The mesh's own coordinates are then those of the world.
void ZoltPrimitiveCollidersCreator::MoveToOrigin(int layer) {
    engine::Object& own = GetObject();
    engine::Transform& pose = own.GetTransform();
    // Parent and index are read before the move below the temporary parent. Each exchange saves
    // the old value and sets the neutral one.
    m_before = Before{own.Parent(),
                      own.ChildIndex(),
                      std::exchange(own.layer, layer),
                      std::exchange(pose.position, glm::vec3(0)),
                      std::exchange(pose.scale, glm::vec3(1)),
                      std::exchange(pose.rotation, glm::quat(1, 0, 0, 0))};
    if (auto* body = Get<engine::RigidBody>()) {
        // The run lasts over several calls, in which physics must not move the object.
        m_before->isKinematic = std::exchange(body->isKinematic, true);
        m_before->usesGravity = std::exchange(body->usesGravity, false);
    }
    m_tempParent = engine::SceneRoot(GetWorld()).AddChild("Temp_CompoundColliderParent");
    own.SetParent(*m_tempParent);
}

void ZoltPrimitiveCollidersCreator::PrepareHolder(const engine::Shared<engine::Mesh>& mesh) {
    // A holder from an earlier run is used again and cleared, so runs don't pile up children or
    // boxes.
    m_holder = colliderContainer->Find("Colliders");
    if (!m_holder) m_holder = colliderContainer->AddChild("Colliders");
    // This is already the temporary layer, which CellTest() searches; MoveToOrigin() has to come
    // first.
    m_holder->layer = GetObject().layer;
    RemoveComponents<engine::BoxCollider, engine::MeshCollider, engine::RigidBody>(*m_holder);
    auto& body = *m_holder->Add<engine::RigidBody>();
    body.isKinematic = true;
    body.usesGravity = false;
    m_holder->Add<engine::MeshCollider>(mesh);
}

void ZoltPrimitiveCollidersCreator::Advance() {
    if (isFillingTris) return AdvanceFillingTris();
    if (isMerging) return AdvanceMerging();
    if (isAddingColls) AdvanceAddingColliders();
}

BoxGrid::IsFilled ZoltPrimitiveCollidersCreator::CellTest() const {
    // All eight corners must be inside. Neighbouring cells share corners, so answers are kept by
    // position: 3 cells per edge have 216 corners but only 64 different points. A point that
    // rounding makes differ is just worked out again.
    if (avoidExceedingMesh)
        return [this, known = std::map<std::array<float, 3>, bool>()](glm::vec3 centre, glm::vec3 half) mutable {
            for (int corner = 0; corner < 8; ++corner) {
                // The bits of the number choose the signs: corner 5, binary 101, is at -x, +y, -z.
                const glm::vec3 point =
                    centre + half * glm::vec3(corner & 4 ? -1 : 1, corner & 2 ? -1 : 1, corner & 1 ? -1 : 1);
                const auto [answer, isNew] = known.try_emplace({point.x, point.y, point.z});
                if (isNew) answer->second = m_tree->IsInsideMesh(point);
                if (!answer->second) return false;
            }
            return true;
        };
    if (avoidGapsInside) return [this](glm::vec3 centre, glm::vec3) { return m_tree->IsInsideMesh(centre); };
    // Asks physics which cells touch something on the temporary layer, where the holder's mesh
    // collider is. This works only before Restore() gives the layers back.
    return std::bind_front(&engine::OverlapQuery::Touches, engine::OverlapQuery(GetWorld(), 1u << GetObject().layer));
}

void ZoltPrimitiveCollidersCreator::AdvanceFillingTris() {
    statusText = m_tree->StatusText();
    m_tree->AdvanceFillingTris(itemsPerUpdate);
    if (m_tree->isFillingTris()) return;
    const engine::Clock& clock = GetWorld().GetClock();
    isFillingTris = false;
    // The exchange hands over the start of the phase that ended and starts timing the next one.
    LogTime("SpatialTree Built in ", std::exchange(m_phaseBegan, clock.WorkMilliseconds()));
    // The constructor tests every cell within this one call, whatever itemsPerUpdate says, and it
    // needs the full tree.
    m_grid.emplace(m_bounds, boxesPerEdge, CellTest());
    LogTime("Boxes analyzed in ", std::exchange(m_phaseBegan, clock.WorkMilliseconds()));
    statusText = "Merging . . .";
    isMerging = true;
}

void ZoltPrimitiveCollidersCreator::AdvanceMerging() {
    statusText = m_grid->StatusText();
    if (m_grid->AdvanceMerging(itemsPerUpdate)) OnMergingDone();
}

void ZoltPrimitiveCollidersCreator::OnMergingDone() {
    isMerging = false;
    LogTime("Merged in ", m_phaseBegan);
    isAddingColls = true;
    m_nextCollider = 0;
    statusText = "Adding BoxColliders to obj . . .";
}

void ZoltPrimitiveCollidersCreator::AdvanceAddingColliders() {
    // The holder can be destroyed between two calls; the object still has to get its place back.
    if (!m_holder) return AbortCalculation();
    for (int done = 0; m_nextCollider < m_grid->Boxes().size();) {
        const BoxGrid::Box& box = *m_grid->Boxes()[m_nextCollider++];
        auto& collider = *(createOnHolder ? *m_holder : GetObject()).Add<engine::BoxCollider>();
        collider.size = m_grid->Size(box);
        collider.centre = m_grid->Center(box);
        collider.material = physicsMaterialForColliders;
        // Goes on with m_nextCollider in the next call. With no boxes at all the loop is passed
        // over and the run finishes with a count of 0.
        if (++done > itemsPerUpdate) return;
    }
    Finish();
}

void ZoltPrimitiveCollidersCreator::Finish() {
    // Puts the object back and clears the flags, but also the counter, so that is set afterwards.
    // The grid is kept and still knows its boxes.
    AbortCalculation();
    colliderCounter = static_cast<int>(m_grid->Boxes().size());
    engine::Log(engine::Format("NonConvexMeshCollider: {0} box colliders created", colliderCounter));
    if (createAsStatic && m_holder)
        for (engine::Object* object : engine::ObjectsBelow(*m_holder))
            object->GetOrAdd<engine::ObjectMarks>()->isStatic = true;
    LogTime("Total duration: ", m_runBegan);
}

void ZoltPrimitiveCollidersCreator::AbortCalculation() {
    // Does nothing if no object was moved, so aborting without a run is allowed. Colliders added
    // so far are not taken away here.
    Restore();
    isCalculating = isFillingTris = isMerging = isAddingColls = false;
    colliderCounter = 0;
    statusText.clear();
}

void ZoltPrimitiveCollidersCreator::Restore() {
    if (!m_before) return;
    // Emptied at once, so a second call finds nothing to put back.
    const Before before = *std::exchange(m_before, std::nullopt);
    if (m_holder) {
        // These two served the run alone; the box colliders stay, unless the whole holder goes
        // below.
        RemoveComponents<engine::MeshCollider, engine::RigidBody>(*m_holder);
        m_holder->layer = before.layer;
        if (!createOnHolder) m_holder->Destroy();
    }
    if (engine::Object& own = GetObject(); own.IsAlive() && before.parent) {
        // The parent comes first, as index and pose are relative to it.
        own.SetParent(*before.parent);
        own.SetChildIndex(before.childIndex);
        own.GetTransform().position = before.position;
        own.GetTransform().rotation = before.rotation;
        own.GetTransform().scale = before.scale;
        own.layer = before.layer;
        if (auto* body = Get<engine::RigidBody>()) {
            body->isKinematic = before.isKinematic;
            body->usesGravity = before.usesGravity;
        }
    }
    // Last, because the object was a child of this one and has to leave it before it is destroyed.
    if (m_tempParent) m_tempParent->Destroy();
}

void ZoltPrimitiveCollidersCreator::LogTime(const char* what, double since) const {
    if (outputTimeMeasurements) engine::Log(what + ElapsedText(GetWorld().GetClock().WorkMilliseconds() - since));
}

}  // namespace ostrel
