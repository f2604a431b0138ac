/*
 * Builds a three.js scene once and redraws it on every animation frame, with a canvas that takes
 * the place of whatever the container held. The abort signal is the only way to stop it, and it
 * also frees the graphics context.
 */
import {
  AmbientLight,
  Mesh,
  MeshLambertMaterial,
  PerspectiveCamera,
  PointLight,
  Scene,
  SphereGeometry,
  WebGLRenderer,
} from 'three'
import { whenAborted } from '#shared'
import type { SphereSettings } from './drain-params.ts'

const usual: SphereSettings = {
  mainSphereColor: 0x888888,
  mainSphereRadius: 150,
  satelliteSphereColors: [0x69d2e7, 0xf38630],
  numberOfSatelliteSpheres: 30,
  satelliteSphereRadiusRange: { min: 5, max: 20 },
  noShadows: false,
}

/** Spheres that turn about a large one keep the phone's graphics busy until the signal aborts. */
export function spinSpheres(container: HTMLElement, settings: Partial<SphereSettings> = {}, signal: AbortSignal): void {
  // The merge is shallow: a satelliteSphereRadiusRange in the settings needs both min and max, as
  // the usual one is replaced whole.
  const { mainSphereRadius, numberOfSatelliteSpheres, satelliteSphereColors, ...spheres } = { ...usual, ...settings }
  // Read only once, so a container of another size needs a new call, as GPUExhaustion makes on
  // resize.
  const { clientWidth: width, clientHeight: height } = container
  const renderer = new WebGLRenderer({ alpha: true, antialias: true })
  renderer.setSize(width, height)
  const camera = new PerspectiveCamera(75, width / height, 1, 10_000)
  camera.position.z = 1000

  const scene = new Scene()
  const light = (strength: number) => {
    // It doesn't fade with the distance.
    const made = new PointLight(0xffffff, spheres.noShadows ? 0 : strength * Math.PI, 0, 0)
    scene.add(made)
    return made
  }
  light(0.5).position.set(1000, 1000, 1000)
  const moving = light(1)
  // Stands in for the two point lights, whose strength is then 0, and lights all sides evenly.
  if (spheres.noShadows) scene.add(new AmbientLight(0xffffff, 1.5 * Math.PI))

  const sphere = (radius: number, segments: number, color: number) => {
    const mesh = new Mesh(new SphereGeometry(radius, segments, segments), new MeshLambertMaterial({ color }))
    scene.add(mesh)
    return mesh
  }
  sphere(mainSphereRadius, 30, spheres.mainSphereColor)
  const { min, max } = spheres.satelliteSphereRadiusRange
  const satellites = Array.from({ length: numberOfSatelliteSpheres }, () => {
    const radius = min + Math.random() * (max - min)
    // An empty list of colours gives undefined, and so black.
    const color = satelliteSphereColors[Math.floor(Math.random() * satelliteSphereColors.length)] ?? 0
    // Small spheres get fewer segments: a radius of 5.7 gives 5, and one of 18 gives 16.
    const satellite = sphere(radius, Math.min(Math.floor(radius), 16), color)
    // Moves the shape and not the mesh, whose origin stays in the middle of the large sphere.
    // Turning the mesh thus carries the satellite round at a distance of 150 + 50 = 200.
    satellite.geometry.translate(0, mainSphereRadius + 50, 0)
    satellite.rotation.set(Math.random() * 100, Math.random() * 100, Math.random() * 100)
    return satellite
  })

  renderer.setAnimationLoop(() => {
    for (const { rotation } of satellites) {
      rotation.set(rotation.x + 0.01, rotation.y + 0.01, rotation.z + 0.01)
    }
    // Follows the clock, so the light takes about 3 seconds a round (480 × 2π ms) at any frame
    // rate, while the satellites turn by a fixed step per frame.
    const angle = Date.now() / 480
    moving.position.set(1000 * Math.sin(angle), 1000 * Math.sin(angle), 1000 * Math.cos(angle))
    renderer.render(scene, camera)
  })
  container.replaceChildren(renderer.domElement)
  // The loop stops first, so that no frame is drawn with a disposed renderer. Browsers allow only
  // a few WebGL contexts at a time, so this one is given up at once.
  whenAborted(signal, () => {
    renderer.setAnimationLoop(null)
    renderer.dispose()
    renderer.forceContextLoss()
    container.replaceChildren()
  })
}
