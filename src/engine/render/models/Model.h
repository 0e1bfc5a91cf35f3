// A figure or a place from a glTF 2.0 binary file: shared meshes, materials and skins, and how its objects are built.
#pragma once

#include "engine/base/Result.h"
#include "engine/data/Asset.h"
#include "engine/scene/SceneObject.h"

#include <memory>
#include <vector>

class Material;
class Mesh;
struct Skin;

class Model : public Asset
{
public:
    static Result<std::shared_ptr<Model>> Read(std::string_view bytes);

    /// Creates an object, named like the model, with the file's nodes below it.
    SceneObject& Instantiate(SceneObject* parent = nullptr) const;
    /// Adds the file's nodes below an existing object.
    void AddTo(SceneObject& top) const;

    struct Node
    {
        std::string name;
        int parent = -1; // index of the parent node, which comes before its children; -1: none
        Pose pose;
        std::shared_ptr<Mesh> mesh;
        std::vector<std::shared_ptr<Material>> materials;
        std::shared_ptr<Skin> skin;
    };
    const std::vector<Node>& Nodes() const { return m_nodes; }
    /// Returns the node with this name; null if there is none.
    const Node* Find(std::string_view name) const;

private:
    std::vector<Node> m_nodes;
};
