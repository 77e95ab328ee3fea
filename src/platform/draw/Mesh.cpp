/*
 * Reads the "v" and "f" lines of an OBJ file into a plain list of triangles and passes over all
 * others. Points are looked up as each face is read, so they must come before it.
 */
#include "platform/draw/Mesh.h"

#include <sstream>
#include <stdexcept>

#include "platform/text/ParseNumber.h"

namespace {

// "7", "7/1" or "7/1/3"; -1 is the last point so far.
Vector3 PointOf(const std::string& word, const std::vector<Vector3>& points) {
    // Only the part before the first slash counts. With 8 points so far, -1 becomes 8, the last
    // one. What is no number becomes 0 and is refused, as points count from 1.
    int number = ParseInt(std::string_view(word).substr(0, word.find('/'))).value_or(0);
    if (number < 0) number += int(points.size()) + 1;
    if (number < 1 || number > int(points.size())) throw std::runtime_error("no point " + word);
    return points[size_t(number) - 1];
}

void AddFace(std::istream& words, const std::vector<Vector3>& points, std::vector<Vector3>& vertices) {
    std::vector<Vector3> face;
    for (std::string word; words >> word;) face.push_back(PointOf(word, points));
    // A fan around the first corner: four corners give 0 1 2 and 0 2 3, fewer than three give
    // nothing.
    for (size_t i = 1; i + 1 < face.size(); ++i)
        vertices.insert(vertices.end(), {face[0], face[i], face[i + 1]});
}

std::shared_ptr<Asset> ReadMesh(const std::string&, const std::string&, std::string bytes) {
    auto mesh = std::make_shared<Mesh>();
    std::vector<Vector3> points;
    std::istringstream lines(std::move(bytes));
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string kind;
        words >> kind;
        if (kind == "f") AddFace(words, points, mesh->vertices);
        if (kind != "v") continue;
        Vector3 point;
        if (!(words >> point.x >> point.y >> point.z)) throw std::runtime_error("damaged: " + line);
        point.z = -point.z;  // there it comes towards the viewer
        points.push_back(point);
    }
    if (mesh->vertices.empty()) throw std::runtime_error("has no faces");
    return mesh;
}

const bool isRegisteredMesh = AssetKind::Register({"Mesh", "meshes", {".obj"}, ReadMesh});

}  // namespace

void Mesh::Destroy() {
    vertices.clear();
    Asset::Destroy();
}
