#pragma once

#include "game/world/objects/WorldObject.h"

namespace game {

class WorldBlockGroup;
class WorldObjectConnectionInfo;

// A world object to build with: it remembers its paint, connects to its neighbours, and may carry machine parts and belong to a group.
class WorldBlockObject : public WorldObject {
    EXPOSE(WorldBlockObject, WorldObject, isStandaloneBlock, connectionInfo, components, renders, colliders)
public:
    using Blocks = std::vector<Ref<WorldBlockObject>>;

    bool isStandaloneBlock = false;  // the block connects to neighbours, but joins no group
    Ref<WorldBlockGroup> groupParent;

    // Init finds what the template leaves unset: the first two on the block's own object, the others also below it.
    Ref<WorldObjectConnectionInfo> connectionInfo;
    std::vector<Ref<WorldObjectComponent>> components;
    std::vector<Ref<SurfaceRenderer>> renders;  // the renderers that paint changes
    std::vector<Ref<Collider>> colliders;

    Shared<PaintMaterialVO> colorVO, materialVO;
    Shared<Texture> defaultTexture;  // restored when the material is taken off

    bool isHasRender() const { return !renders.empty(); }
    Ref<SurfaceRenderer> mainRender() const;
    Color color() const;

    template <class T> Ref<T> GetObjectComponent() const { return FirstOf<T>(components); }
    template <class T> bool HasObjectComponent() const { return bool(GetObjectComponent<T>()); }

    void SetParentGroup(const Ref<WorldBlockGroup>& p_group);  // does not change the group's list
    void AddNeighborConnection(const Ref<WorldBlockObject>& p_neighbor, bool p_createPhysicsLink);
    Blocks GetAllConnectedObjects() const;  // includes this block; empty without connection info

    void SetColorVO(const Shared<PaintMaterialVO>& p_paint) override;
    void SetMaterialVO(const Shared<PaintMaterialVO>& p_paint) override;
    void SetDefaultTexture(const Shared<Texture>& p_texture, bool p_apply);
    void UpdateCloneFrom(const WorldBlockObject& p_target);  // copies the target's paint

    void CallDestroy() override;
    void EnablePhysics(bool p_enable) override;
    void EventOnSelect(int p_selectAgain) override;
    Table Save() const override;
    void Load(const Table& p_data) override;

protected:
    void InitParts() override;
    virtual void FindSurfaces();
    std::vector<Ref<SurfaceRenderer>> paintedRenderers() const override;
};

}  // namespace game
