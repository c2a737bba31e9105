// What one frame shows, as quads in few batches. Nodes add theirs in `draw`; quads with the same texture and
// clipping leave together, past others that they don't touch. What an opaque picture covers is cut away.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/Node.h"
#include "engine/Texture.h"

class DrawList {
 public:
    struct Vertex {
        Vec2 at, pixel;  // on the design screen; in the texture, from its top-left corner
        Color color;     // premultiplied
    };
    /// Corners of a quad: lower left, lower right, upper left, upper right.
    using Corners = Vec2[4];

    // For `Node::draw`, in the node's own space. Colours fade with the node's opacity.
    void quad(Texture* texture, const Rect& pixels, const Rect& to, Color color);
    void quad(Texture* texture, const Corners& pixels, const Corners& to, Color color);
    void fill(const Rect& box, Color color);
    const Transform& world() const { return world_; }
    bool sees(const Rect& box) const;  // any of it inside the screen and the clips

    // For `beginSubtree` and `endSubtree`; every clip is ended.
    void clipToBox(const Rect& box);
    void clipToPicture(Node* stencil, bool inverted);  // where the picture is opaque
    void endClip();

    // For the renderer.
    void build(Node& scene, Size screen);

    enum class Pass : uint8_t { Picture, Mark, Unmark };  // the last two write the stencil
    struct State {
        Texture* texture = nullptr;
        Rect scissor;
        uint8_t level = 0;  // how many stencils must let a pixel through
        Pass pass = Pass::Picture;
        bool operator==(const State&) const = default;
    };
    struct Batch {
        State state;
        uint32_t first = 0, count = 0;  // quads
        Rect around;
    };
    const std::vector<Batch>& batches() const { return batches_; }
    const Vertex* vertices() const { return quads_[0]; }
    size_t quadCount() const { return quads_.size(); }

 private:
    void visit(Node& node, const Transform& parent, float fade);
    Vertex* grow(Texture* texture, const Rect& around);
    size_t batchFor(const Rect& around) const;
    void noteCover(const Texture& texture, const Rect& pixels, const Rect& to);
    void cutCovered();
    void sort();
    void wholeScreen(Pass pass);
    Color faded(Color color) const;

    struct Run {  // of quads that came one after the other for one batch
        size_t batch;
        uint32_t first, count;
    };
    struct Cover {
        size_t quad;  // it lies over all before this one
        Rect box;
    };
    class Quads {  // a vector that doesn't clear what it adds
     public:
        Vertex* operator[](size_t quad) const { return vertices_.get() + quad * 4; }
        size_t size() const { return size_; }
        void clear() { size_ = 0; }
        Vertex* add(size_t count = 1);

     private:
        std::unique_ptr<Vertex[]> vertices_;
        size_t size_ = 0, room_ = 0;
    };
    void addUncovered(const Vertex* quad, std::span<const Cover> covers);

    Quads quads_, next_;  // each step after the visit writes the second, and swaps
    std::vector<Cover> covers_;
    std::vector<Run> runs_;
    std::vector<Batch> batches_;
    std::vector<State> clips_;  // what each clip changed
    State state_;
    Transform world_;
    float alpha_ = 1;
    Texture* white_ = nullptr;
    Rect whitePixels_;
};
